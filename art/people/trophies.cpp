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

float Cup(Vec3 p) {
    const float bowl =
        Cut(Lathed(p, {{0.0f, 1.25f}, {0.45f, 1.32f}, {0.78f, 1.75f}, {0.90f, 2.7f}, {0, 2.7f}}) - 0.03f,
            Lathed(p, {{0.0f, 1.55f}, {0.6f, 1.8f}, {0.80f, 2.9f}, {0, 2.9f}}), 0.03f);
    const Vec3 both = BothSides(p) - Vec3(0.98f, 2.12f, 0);
    const float handle = length(Vec2(length(Vec2(both.x, both.y * 0.85f)) - 0.36f, both.z)) - 0.085f;
    return Join(Join(bowl, Stem(p, 1.35f), 0.15f), std::max(handle, 0.75f - abs(p.x)), 0.06f);
}
float Goblet(Vec3 p) {
    const float bowl =
        Cut(Lathed(p, {{0, 1.55f}, {0.55f, 1.7f}, {0.72f, 2.1f}, {0.56f, 3.1f}, {0, 3.1f}}) - 0.03f,
            Egg(p, {0, 2.75f, 0}, {0.56f, 0.9f, 0.56f}), 0.03f);
    return Join(bowl, Join(Stem(p, 1.6f), Egg(p, {0, 1.25f, 0}, Vec3(0.24f)), 0.1f), 0.12f);
}
float Bowl(Vec3 p) {
    const float bowl = Cut(Egg(p, {0, 2.1f, 0}, {1.15f, 0.85f, 1.15f}),
                           std::min(Egg(p, {0, 2.2f, 0}, {1.03f, 0.80f, 1.03f}), 2.1f - p.y), 0.04f);
    return Join(bowl, Stem(p, 1.3f), 0.2f);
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
    const bool dark = (int(floor(p.x * 3.3f)) + int(floor(p.y * 3.3f))) & 1;
    return Join(Join(cloth + (dark ? 0.03f : 0),
                     Bar(p, {-0.08f, Foot, 0}, {-0.08f, 3.15f, 0}, 0.075f, 0.065f), 0.03f),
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
    const float ball = length(from) - 0.74f,
                ring = Ring(Vec3(from.x, from.y * 0.9f + from.x * 0.43f, from.z), Vec3(0), 1.08f, 0.07f);
    return Join(
        std::min(Cut(ball, abs(abs(from.y) - 0.3f) - 0.03f + (length(from) < 0.70f ? 9.f : 0), 0.02f), ring),
        Stem(p, 1.45f), 0.08f);
}

struct Trophy {
    std::string_view name;
    float (*form)(Vec3);
};
constexpr Trophy Trophies[] = {{"cup", Cup},        {"goblet", Goblet}, {"bowl", Bowl},
                               {"star", StarOnTop}, {"wheel", Wheel},   {"spanner", Spanner},
                               {"coin", Coin},      {"flag", Flag},     {"shield", Shield},
                               {"bottle", Bottle},  {"piston", Piston}, {"globe", Globe}};
} // namespace

std::function<void(Mesh&)> FindTrophy(std::string_view name) {
    for (const Trophy& trophy : Trophies)
        if (name.starts_with("trophy/") && name.substr(7) == trophy.name)
            return [&trophy](Mesh& mesh) {
                AddClay(mesh, {{-1.6f, Foot - 0.4f, -1.3f}, {1.6f, 3.4f, 1.3f}, 0.05f}, trophy.form,
                        [](Vec3) {
                            return PatchPoint{{}, {}, u8vec4(255), 0.9f};
                        });
                AddClay(
                    mesh, {{-0.9f, -0.1f, -0.9f}, {0.9f, 0.8f, 0.9f}, 0.08f},
                    [](Vec3 p) {
                        return std::min(Box(p, {0, 0.16f, 0}, {0.78f, 0.16f, 0.78f}, 0.06f),
                                        Box(p, {0, 0.44f, 0}, {0.58f, 0.20f, 0.58f}, 0.06f));
                    },
                    [](Vec3) {
                        return PatchPoint{{}, {}, u8vec4(64, 54, 58, 255), 0.5f};
                    });
            };
    return {};
}
} // namespace art
