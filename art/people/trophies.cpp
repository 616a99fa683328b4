#include "art/people/trophies.h"

namespace art {
namespace {
constexpr float Foot = 0.62f; // its height

float Lathed(Vec3 p, const std::vector<Vec2>& outline) { // (radius, height), from the bottom up
    const Vec2 at(length(Vec2(p.x, p.z)), p.y);
    float far = 1e3f;
    bool inside = false;
    for (std::size_t i = 0; i + 1 < outline.size(); ++i) {
        const Vec2 a = outline[i], along = outline[i + 1] - a;
        const float share = clamp(dot(at - a, along) / dot(along, along), 0.0f, 1.0f);
        far = std::min(far, distance(at, a + along * share));
        if ((a.y > at.y) != (outline[i + 1].y > at.y) && at.x < a.x + along.x * (at.y - a.y) / along.y)
            inside = !inside;
    }
    return inside ? -far : far;
}
float Flat(Vec2 p, float thick, float z) { // thick plate from a distance seen from the front
    return length(Vec2(std::max(p.x, 0.0f), std::max(abs(z) - thick, 0.0f))) +
           std::min(std::max(p.x, abs(z) - thick), 0.0f) - p.y;
}
float Star(Vec2 p, float wide) {
    const float turn = atan2(p.x, p.y), fifth = 6.28318f / 5,
                near = abs(mod(turn + fifth / 2, fifth) - fifth / 2);
    const Vec2 tip = length(p) * Vec2(sin(near), cos(near)) - Vec2(0, wide),
               edge = normalize(Vec2(0.60f, -0.80f));
    return dot(tip, Vec2(-edge.y, edge.x));
}
float Stem(Vec3 p, float high) {
    return Join(Bar(p, {0, Foot, 0}, {0, high, 0}, 0.13f, 0.11f),
                Egg(p, {0, Foot + 0.05f, 0}, {0.48f, 0.14f, 0.48f}), 0.15f);
}
// Walls end in it: a thin edge would be torn, and its line show through.
float Lip(Vec3 p, float radius, float high) {
    return Ring(p, {0, high, 0}, radius, 0.07f);
}

float Cup(Vec3 p) {
    const float bowl =
        Cut(Lathed(p, {{0.0f, 1.25f}, {0.45f, 1.32f}, {0.78f, 1.75f}, {0.90f, 2.7f}, {0, 2.7f}}) - 0.03f,
            Lathed(p, {{0.0f, 1.55f}, {0.6f, 1.8f}, {0.80f, 2.9f}, {0, 2.9f}}), 0.03f);
    const Vec3 both = BothSides(p) - Vec3(0.98f, 2.12f, 0);
    const float handle = length(Vec2(length(Vec2(both.x, both.y * 0.85f)) - 0.36f, both.z)) - 0.085f;
    return std::min(Join(Join(bowl, Stem(p, 1.35f), 0.15f), std::max(handle, 0.75f - abs(p.x)), 0.06f),
                    Lip(p, 0.87f, 2.7f));
}
float Goblet(Vec3 p) {
    const float bowl =
        Cut(Lathed(p, {{0, 1.55f}, {0.55f, 1.7f}, {0.72f, 2.1f}, {0.56f, 3.1f}, {0, 3.1f}}) - 0.03f,
            Egg(p, {0, 2.75f, 0}, {0.47f, 0.9f, 0.47f}), 0.03f);
    return std::min(Join(bowl, Join(Stem(p, 1.6f), Egg(p, {0, 1.25f, 0}, Vec3(0.24f)), 0.1f), 0.12f),
                    Lip(p, 0.53f, 3.1f));
}
float Bowl(Vec3 p) {
    const float bowl = Cut(Egg(p, {0, 2.1f, 0}, {1.15f, 0.85f, 1.15f}),
                           std::min(Egg(p, {0, 2.2f, 0}, {1.03f, 0.80f, 1.03f}), 2.1f - p.y), 0.04f);
    return std::min(Join(bowl, Stem(p, 1.3f), 0.2f), Lip(p, 1.08f, 2.1f));
}
float StarOnTop(Vec3 p) {
    return Join(Flat({Star({p.x, p.y - 2.15f}, 1.02f), 0.09f}, 0.09f, p.z), Stem(p, 1.5f), 0.08f);
}
float Wheel(Vec3 p) {
    const Vec3 from = p - Vec3(0, 1.95f, 0);
    const float round = length(Vec2(from.x, from.y)), turn = atan2(from.x, from.y);
    const float tyre = length(Vec2(round - 0.86f, from.z * 0.75f)) - 0.27f;
    const float spokes =
        Flat({std::max(round - 0.8f, abs(sin(turn * 2.5f)) * round - 0.10f), 0.03f}, 0.06f, from.z);
    return Join(std::min(tyre, Join(spokes, length(from * Vec3(1, 1, 0.8f)) - 0.24f, 0.05f)), Stem(p, 0.95f),
                0.08f);
}
float Spanner(Vec3 p) {
    const Vec2 from = Vec2(p.x + (p.y - 2.0f) * 0.35f, p.y);
    const float jaw =
        std::max(distance(from, Vec2(0, 2.72f)) - 0.42f, 0.17f - std::max(abs(from.x), 2.66f - from.y));
    const float shaft = std::max(abs(from.x) - 0.15f, abs(from.y - 1.8f) - 0.7f);
    return Join(Flat({Join(jaw, shaft, 0.1f), 0.05f}, 0.10f, p.z), Stem(p, 1.2f), 0.08f);
}
float Coin(Vec3 p) {
    const Vec2 from(p.x, p.y - 2.05f);
    const float disc = Flat({length(from) - 0.92f, 0.06f}, 0.10f, p.z),
                dent = Flat({abs(length(from) - 0.70f) - 0.05f, 0.02f}, 0.02f, abs(p.z) - 0.18f);
    return Join(Join(Cut(disc, dent, 0.02f), Flat({Star(from, 0.46f), 0.02f}, 0.17f, p.z), 0.02f),
                Stem(p, 1.2f), 0.08f);
}
float Flag(Vec3 p) {
    const float wave = p.z + 0.13f * sin(p.x * 3.4f);
    const float cloth =
        Flat({std::max(abs(p.x - 0.62f) - 0.66f, abs(p.y - 2.55f) - 0.44f), 0.03f}, 0.05f, wave);
    const float checks = 0.02f * sin(p.x * 10) * sin(p.y * 10); // soft ones: sharp edges would be torn
    return Join(Join(cloth + checks, Bar(p, {-0.08f, Foot, 0}, {-0.08f, 3.15f, 0}, 0.075f, 0.065f), 0.03f),
                Stem(p, 0.9f), 0.08f);
}
float Shield(Vec3 p) {
    const float x = abs(p.x), y = p.y - 2.05f;
    const float outline =
        std::max(std::max(x - 0.80f, y - 0.95f), length(Vec2(x + 0.55f, y - 0.25f)) - 1.38f);
    return Join(Join(Flat({outline, 0.07f}, 0.09f, p.z),
                     Flat({abs(outline + 0.2f) - 0.03f, 0.04f}, 0.14f, p.z), 0.03f),
                Stem(p, 1.2f), 0.08f);
}
float Bottle(Vec3 p) {
    return Lathed(p, {{0, Foot},
                      {0.46f, Foot},
                      {0.48f, 1.75f},
                      {0.36f, 2.1f},
                      {0.17f, 2.45f},
                      {0.16f, 2.95f},
                      {0.22f, 2.97f},
                      {0.22f, 3.15f},
                      {0, 3.15f}}) -
           0.03f;
}
float Piston(Vec3 p) {
    const float crown = Lathed(p, {{0, 1.95f}, {0.68f, 1.95f}, {0.68f, 2.9f}, {0, 2.9f}}) - 0.04f;
    const float grooves =
        std::max(0.66f - length(Vec2(p.x, p.z)),
                 abs(mod(p.y - 2.45f, 0.16f) - 0.08f) - 0.03f + (p.y < 2.4f || p.y > 2.8f ? 9 : 0));
    return Join(Cut(crown, grooves, 0.02f),
                Join(Bar(p, {0, 1.1f, 0}, {0, 2.1f, 0}, 0.20f, 0.17f),
                     Egg(p, {0, 1.0f, 0}, {0.42f, 0.42f, 0.2f}), 0.1f),
                0.03f);
}
float Globe(Vec3 p) {
    const Vec3 from = p - Vec3(0, 2.1f, 0);
    const float ball = Join(length(from) - 0.74f, Ring(from, {0, 0, 0}, 0.74f, 0.05f), 0.03f),
                ring = Ring(Vec3(from.x, from.y * 0.9f + from.x * 0.43f, from.z), Vec3(0), 1.08f, 0.07f);
    return Join(std::min(ball, ring), Stem(p, 1.45f), 0.08f);
}

// ---- what whole championships are driven for ----

float Ears(Vec3 p, Vec2 at, float wide, float high) { // a handle on either side
    const Vec3 from = BothSides(p) - Vec3(at, 0);
    const float along = length(Vec2(from.x / wide, from.y / high));
    return std::max(length(Vec2((along - 1) * std::min(wide, high), from.z)) - 0.085f, -from.x);
}
float Season(Vec3 p) { // with a lid, and a star on that
    const float body = Lathed(p, {{0, 1.2f},
                                  {0.42f, 1.28f},
                                  {0.78f, 1.7f},
                                  {0.80f, 2.35f},
                                  {0.90f, 2.42f},
                                  {0.66f, 2.62f},
                                  {0.2f, 2.78f},
                                  {0, 2.78f}}) -
                       0.03f;
    const float star = Flat({Star({p.x, p.y - 3.02f}, 0.34f), 0.03f}, 0.06f, p.z);
    return Join(Join(std::min(body, star), Stem(p, 1.3f), 0.12f), Ears(p, {0.76f, 1.98f}, 0.62f, 0.46f),
                0.06f);
}
float Tulip(Vec3 p) {
    const float turn = atan2(p.x, p.z), petal = 0.5f + 0.5f * cos(turn * 6);
    const float bowl = Cut(Egg(p, {0, 2.15f, 0}, Vec3(0.80f + 0.07f * petal, 0.95f, 0.80f + 0.07f * petal)),
                           Egg(p, {0, 2.5f, 0}, {0.70f, 1.0f, 0.70f}), 0.03f);
    return Join(std::max(bowl, p.y - 2.55f - 0.4f * petal), Stem(p, 1.35f), 0.15f);
}
float Amphora(Vec3 p) {
    const float body = Lathed(p, {{0, 0.95f},
                                  {0.2f, 1.0f},
                                  {0.66f, 1.75f},
                                  {0.62f, 2.15f},
                                  {0.26f, 2.5f},
                                  {0.26f, 2.95f},
                                  {0.42f, 3.12f},
                                  {0, 3.12f}}) -
                       0.03f;
    return Join(Join(body, Stem(p, 1.0f), 0.12f), Ears(p, {0.36f, 2.45f}, 0.55f, 0.5f), 0.06f);
}
float Dish(Vec3 p) { // wide and shallow, on a long stem
    const float dish = Cut(Egg(p, {0, 2.6f, 0}, {1.32f, 0.62f, 1.1f}),
                           std::min(Egg(p, {0, 2.72f, 0}, {1.2f, 0.60f, 0.98f}), 2.62f - p.y), 0.03f);
    return Join(dish, Join(Stem(p, 2.1f), Egg(p, {0, 1.45f, 0}, {0.26f, 0.2f, 0.26f}), 0.1f), 0.15f);
}
float Flute(Vec3 p) { // with a hoop for each country
    float cup = Cut(Bar(p, {0, 1.35f, 0}, {0, 3.1f, 0}, 0.24f, 0.62f),
                    Bar(p, {0, 1.9f, 0}, {0, 3.4f, 0}, 0.20f, 0.60f), 0.03f);
    cup = std::max(cup, p.y - 3.1f);
    for (const Vec2& hoop : {Vec2(0.42f, 1.65f), Vec2(0.58f, 2.15f), Vec2(0.72f, 2.65f)})
        cup = Join(cup, Ring(p, {0, hoop.y, 0}, hoop.x, 0.09f), 0.04f);
    return Join(cup, Stem(p, 1.3f), 0.1f);
}
float Crowned(Vec3 p) { // a bowl on three pillars, and its rim is a crown
    const float turn = atan2(p.x, p.z), third = 6.28318f / 3, near = mod(turn + third / 2, third) - third / 2,
                round = length(Vec2(p.x, p.z));
    const Vec3 pillar(round * sin(near), p.y, round * cos(near));
    const float bowl =
        Cut(Lathed(p, {{0, 1.75f}, {0.6f, 1.85f}, {0.92f, 2.3f}, {1.0f, 3.3f}, {0, 3.3f}}) - 0.03f,
            Lathed(p, {{0, 2.0f}, {0.5f, 2.05f}, {0.80f, 2.4f}, {0.9f, 3.5f}, {0, 3.5f}}), 0.03f);
    const float points = p.y - 2.6f - 0.65f * abs(mod(turn * 8 / 6.28318f, 1.0f) * 2 - 1);
    return Join(std::max(bowl, points * 0.6f), Bar(pillar, {0, Foot, 0.42f}, {0, 1.95f, 0.5f}, 0.13f, 0.11f),
                0.08f);
}

struct Trophy {
    std::string_view name;
    float (*form)(Vec3);
    int metal = 0xffffff, foot = 0x40363a;
    float size = 1;
};
constexpr int Gold = 0xffc53a, Silver = 0xdfe6f0, Bronze = 0xe09a5c;
constexpr Trophy Trophies[] = {
    {"cup", Cup},
    {"goblet", Goblet},
    {"bowl", Bowl},
    {"star", StarOnTop},
    {"wheel", Wheel},
    {"spanner", Spanner},
    {"coin", Coin},
    {"flag", Flag},
    {"shield", Shield},
    {"bottle", Bottle},
    {"piston", Piston},
    {"globe", Globe},
    // Of a season or a series, by the place that the best player reached.
    {"1", Season, Gold, 0x8a2430},
    {"2", Season, Silver, 0x40363a, 0.8f},
    {"3", Season, Bronze, 0x40363a, 0.7f},
    {"4", Cup, Bronze, 0x40363a, 0.6f},
    // Of the cups among friends.
    {"Spring", Tulip, Gold, 0x2c8a4c},
    {"Coast", Amphora, Gold, 0x1c60b8},
    {"Lakes", Dish, Silver, 0x14808a},
    {"Tour", Flute, Gold, 0xc8501c},
    {"Masters", Crowned, Gold, 0x5a2a90},
};
} // namespace

std::function<void(Mesh&)> FindTrophy(std::string_view name) {
    for (const Trophy& trophy : Trophies)
        if (name.starts_with("trophy/") && name.substr(7) == trophy.name)
            return [&trophy](Mesh& mesh) {
                const auto painted = [](int tone, float gloss) {
                    return [point = PatchPoint{{}, {}, Rgb(tone), gloss}](Vec3) { return point; };
                };
                AddClay(mesh, {{-1.6f, Foot - 0.4f, -1.3f}, {1.6f, 3.4f, 1.3f}, 0.05f}, trophy.form,
                        painted(trophy.metal, 0.9f));
                AddClay(
                    mesh, {{-0.9f, -0.1f, -0.9f}, {0.9f, 0.8f, 0.9f}, 0.08f},
                    [](Vec3 p) {
                        return std::min(Box(p, {0, 0.16f, 0}, {0.78f, 0.16f, 0.78f}, 0.06f),
                                        Box(p, {0, 0.44f, 0}, {0.58f, 0.20f, 0.58f}, 0.06f));
                    },
                    painted(trophy.foot, 0.5f));
                for (MeshPoint& point : mesh.points)
                    point.at *= trophy.size;
            };
    return {};
}
} // namespace art
