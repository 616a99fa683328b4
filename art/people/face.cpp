#include "art/people/face.h"

namespace art {
namespace {
struct Skull {
    float jaw, chin, cheek;        // how wide, how long, how full
    float noseWide, noseLong, tip; // tip: how far up it looks
    float ears;
};
constexpr Skull Skulls[SkullCount] = {
    {1.00f, 1.00f, 0.0f, 1.00f, 1.00f, 0.0f, 1.0f},  {1.12f, 1.08f, 0.0f, 1.20f, 1.15f, 0.0f, 1.1f},
    {0.88f, 1.10f, 0.0f, 0.85f, 1.30f, -.1f, 0.9f},  {1.08f, 0.88f, 1.0f, 1.35f, 0.85f, 0.1f, 1.25f},
    {1.16f, 1.16f, 0.3f, 0.95f, 1.00f, 0.0f, 0.85f}, {0.94f, 0.94f, 0.5f, 1.10f, 1.20f, -.1f, 1.35f},
    {0.84f, 0.98f, 0.2f, 0.78f, 0.80f, 0.1f, 0.8f},  {0.92f, 0.88f, 0.9f, 0.92f, 0.72f, 0.2f, 0.9f},
    {0.80f, 1.10f, 0.0f, 0.74f, 1.10f, 0.0f, 0.85f}, {0.98f, 0.94f, 0.6f, 1.12f, 0.85f, 0.0f, 0.95f},
    {0.88f, 1.04f, 0.4f, 0.82f, 0.95f, 0.1f, 1.1f},  {1.02f, 1.00f, 0.2f, 0.90f, 1.05f, -.1f, 0.8f}};

// Lids close from above and below by a share; lean lifts their outer ends. Brows: height inside and outside,
// how much they bend. A mouth bends up or down, sits to one side, or is open.
struct Mood {
    float lid, lower, lean;
    float browIn, browOut, browBend, browApart; // apart: the left one is higher
    float bend, side, open;
};
constexpr Mood Moods[MoodCount] = {
    {0.22f, 0.00f, 0.0f, 0.38f, 0.36f, 0.10f, 0.00f, 0.09f, 0.06f, 0.0f},  // neutral
    {0.12f, 0.00f, 0.0f, 0.46f, 0.38f, 0.14f, 0.00f, 0.20f, 0.00f, 1.0f},  // happy
    {0.34f, 0.00f, 0.6f, 0.26f, 0.52f, 0.00f, 0.00f, -.16f, 0.00f, 0.0f},  // angry
    {0.36f, 0.00f, -.5f, 0.50f, 0.32f, 0.04f, 0.00f, -.13f, 0.05f, 0.0f},  // injured
    {0.00f, 0.00f, 0.0f, 0.56f, 0.50f, 0.14f, 0.00f, 0.00f, 0.00f, 0.55f}, // surprised
    {0.34f, 0.00f, 0.0f, 0.36f, 0.40f, 0.08f, 0.20f, 0.03f, 0.14f, 0.0f},  // thinking
    {0.66f, 0.42f, 0.0f, 0.42f, 0.40f, 0.10f, 0.00f, 0.09f, 0.06f, 0.0f}}; // eyes shut, for a blink

constexpr Vec3 EyeAt(0.40f, -0.02f, 0.74f);
Vec3 EyeSize(bool large) {
    return large ? Vec3(0.35f, 0.41f, 0.29f) : Vec3(0.27f, 0.295f, 0.265f);
}
} // namespace

float Cranium(Vec3 place, float more) {
    return Egg(place, {0, 0.30f, -0.08f}, Vec3(1.0f, 1.06f, 1.04f) + more);
}

float Front(Vec3 place) {
    return Join(Cranium(place, 0), Egg(place, {0, -0.56f, 0.12f}, {0.82f, 0.78f, 0.80f}), 0.55f);
}

float Head(Vec3 place, int number) {
    const Skull& skull = Skulls[number];
    const Vec3 both = BothSides(place);
    const float jaw = Egg(place, {0, -0.56f - 0.10f * (skull.chin - 1), 0.12f},
                          {0.82f * skull.jaw, 0.78f * skull.chin, 0.80f});
    float head = Join(Cranium(place, 0), jaw, 0.55f);
    if (skull.cheek > 0)
        head = Join(head, Egg(both, {0.50f, -0.46f, 0.42f}, Vec3(0.30f + 0.12f * skull.cheek)), 0.3f);
    return head;
}

void AddSkull(Mesh& mesh, int number) {
    const Skull& skull = Skulls[number];
    const bool woman = number >= SkullCount / 2;
    const float neck = woman ? 0.33f : 0.43f;
    const Vec3 bridge(0, 0.02f, 0.93f), tip(0, -0.30f - 0.14f * skull.noseLong, 1.04f);
    const auto form = [&](Vec3 p) {
        const Vec3 both = BothSides(p);
        const float thick = 0.125f * skull.noseWide;
        float all = Head(p, number);
        const float bone = Bar(p, bridge, tip + Vec3(0, 0.1f, 0.02f), thick * 0.55f, thick * 0.95f);
        const float end =
            Egg(p, tip + Vec3(0, 0.08f * skull.tip, 0.05f), Vec3(1.15f, 0.95f, 1.0f) * thick * 1.25f);
        const float wings = Egg(both, tip + Vec3(thick * 1.05f, 0, -0.05f), Vec3(thick * 0.75f));
        all = Join(all, Join(Join(bone, end, 0.1f), wings, 0.08f), 0.07f);
        const Vec3 ear(1.02f, -0.08f, -0.10f);
        float shell = Egg(both, ear, Vec3(0.15f, 0.30f, 0.20f) * skull.ears);
        shell = Cut(shell, Egg(both, ear + Vec3(0.10f, 0.02f, 0.07f), Vec3(0.10f, 0.19f, 0.12f) * skull.ears),
                    0.06f);
        all = Join(all, shell, 0.06f);
        return Join(all, Bar(p, {0, -0.8f, -0.16f}, {0, -2.1f, -0.24f}, neck, neck * 1.12f), 0.16f);
    };
    AddClay(mesh, {{-1.35f, -2.8f, -1.3f}, {1.35f, 1.5f, 1.45f}, 0.095f}, form, [&](Vec3 p) {
        const Vec3 both = BothSides(p);
        const float blush = smoothstep(0.30f, 0.08f, distance(Vec2(both), Vec2(0.58f, -0.42f))) *
                            (p.z > 0 ? woman ? 0.85f : 0.6f : 0);
        const float end = smoothstep(0.3f, 0.05f, distance(p, tip)) * 0.35f;
        const float under = smoothstep(-1.15f, -1.6f, p.y) * 0.16f;
        const Vec3 c = mix(Vec3(1), Vec3(1, 0.70f, 0.66f), std::max(blush, end)) * (1 - under);
        return PatchPoint{{}, {}, u8vec4(vec4(c, 1) * 255.0f), 0.12f};
    });
}

void AddEyes(Mesh& mesh, bool large) {
    EndLine(mesh);
    const Vec3 size = EyeSize(large);
    for (const float side : {-1.0f, 1.0f}) {
        const Vec3 middle = EyeAt * Vec3(side, 1, 1);
        const Vec2 look(middle.x - side * 0.035f, middle.y - 0.015f); // a little to the middle
        const float pupil = large ? 0.23f : 0.165f;
        const Form ball = [&](Vec3 p) { return Egg(p, middle, size); };
        AddClay(mesh, {middle - size - 0.08f, middle + size + 0.08f, 0.045f}, ball, [&](Vec3 p) {
            return PatchPoint{
                {}, Pick(Paint::Eye, distance(Vec2(p), look) / pupil * 0.5f), u8vec4(255), 0.0f};
        });
        for (const auto& [at, thick] :
             {std::pair(Vec2(-0.055f, 0.07f), 0.052f), {Vec2(0.06f, -0.06f), 0.024f}}) {
            const Vec3 spot = OnFront(ball, look + at);
            AddClay(
                mesh, {spot - thick * 1.6f, spot + thick * 1.6f, thick * 0.4f},
                [&](Vec3 p) {
                    return Egg(p, spot, {thick, thick, thick * 0.35f});
                },
                [](Vec3) {
                    return PatchPoint{{}, Pick(Paint::White), u8vec4(255), 0.0f};
                });
        }
    }
}

void AddLids(Mesh& mesh, int number, bool large) {
    EndLine(mesh);
    const Mood& mood = Moods[number];
    const Vec3 size = EyeSize(large);
    for (const float side : {-1.0f, 1.0f}) {
        const Vec3 middle = EyeAt * Vec3(side, 1, 1);
        for (const bool upper : {true, false}) {
            const float shut = upper ? mood.lid : mood.lower;
            if (shut <= 0)
                continue;
            const float lean = (upper ? 0.35f : -0.1f) * mood.lean * side;
            AddClay(
                mesh, {middle - size - 0.14f, middle + size + 0.14f, 0.03f},
                [&](Vec3 p) {
                    const Vec3 from = p - middle;
                    const float edge = size.y * (1 - 2 * shut) + from.x * lean - from.x * from.x * 0.5f;
                    const float beyond = upper ? edge - from.y : from.y + edge;
                    return Meet(Egg(p, middle, size + 0.05f), beyond, 0.06f);
                },
                [](Vec3) {
                    return PatchPoint{{}, {}, u8vec4(236, 226, 226, 255), 0.1f};
                });
        }
    }
}

namespace {
// A stroke over the front of the face, `out` above it.
float Stroke(Vec3 place, const std::vector<Vec3>& points, const std::vector<float>& thick) {
    float far = 1e3f;
    for (std::size_t i = 0; i + 1 < points.size(); ++i)
        far = std::min(far, Bar(place, points[i], points[i + 1], thick[i], thick[i + 1]));
    return far;
}
} // namespace

void AddBrows(Mesh& mesh, int number, bool thick) {
    EndLine(mesh);
    const Mood& mood = Moods[number];
    const float wide = thick ? 0.085f : 0.055f;
    for (const float side : {-1.0f, 1.0f}) {
        std::vector<Vec3> points;
        std::vector<float> width;
        for (int i = 0; i <= 6; ++i) {
            const float share = float(i) / 6, bend = 4 * share * (1 - share);
            const Vec2 at(side * mix(0.15f, 0.68f, share), mix(mood.browIn, mood.browOut, share) +
                                                               mood.browBend * bend * 0.6f +
                                                               (side < 0 ? mood.browApart : 0));
            points.push_back(OnFront(Front, at) + Vec3(0, 0, 0.02f));
            width.push_back(wide * mix(1.0f, 0.62f, share * share));
        }
        const Vec3 middle = (points.front() + points.back()) * 0.5f;
        AddClay(
            mesh, {middle - Vec3(0.42f, 0.4f, 0.35f), middle + Vec3(0.42f, 0.4f, 0.35f), 0.04f},
            [&](Vec3 p) { return Stroke(p, points, width); },
            [](Vec3) {
                return PatchPoint{{}, {}, u8vec4(225, 225, 225, 255), 0.1f};
            });
    }
}

void AddMouth(Mesh& mesh, int number, bool lips) {
    EndLine(mesh);
    const Mood& mood = Moods[number];
    constexpr float High = -0.80f;
    const float half = mood.open == 1 ? 0.40f : mood.open > 0 ? 0.15f : 0.30f;
    const Room room{{-0.6f, High - 0.5f, 0.35f}, {0.6f, High + 0.4f, 1.15f}, 0.034f};
    if (mood.open > 0) {
        const Vec3 middle = OnFront(Front, {mood.side, High});
        const float deep = mood.open == 1 ? 0.31f : 0.19f;
        AddClay(
            mesh, {room.low, room.high, 0.027f},
            [&](Vec3 p) {
                const float top = middle.y + (mood.open == 1 ? 0.06f + p.x * p.x * 0.55f : 1.0f);
                const float hole = Egg(Vec3(p.x, p.y, 0), {middle.x, middle.y + 0.06f, 0}, {half, deep, 1});
                return Meet(Meet(hole, p.y - top, 0.05f), Shell(Front(p), 0.022f), 0.02f);
            },
            [&](Vec3 p) { // teeth, the dark, a tongue
                const float down = (middle.y + 0.06f + p.x * p.x * 0.55f - p.y) / (deep * 1.2f);
                return PatchPoint{{}, Pick(Paint::Mouth, mood.open == 1 ? down : 0.45f), u8vec4(255), 0.1f};
            });
        return;
    }
    std::vector<Vec3> points;
    std::vector<float> width;
    for (int i = 0; i <= 8; ++i) {
        const float share = float(i) / 4 - 1;
        const Vec2 at(mood.side + share * half,
                      High - mood.bend * 0.5f + mood.bend * share * share + mood.side * share * 0.5f);
        points.push_back(OnFront(Front, at));
        width.push_back((lips ? 0.062f : 0.036f) * mix(1.0f, lips ? 0.45f : 0.8f, share * share));
    }
    AddClay(
        mesh, room, [&](Vec3 p) { return Stroke(p, points, width); },
        [&](Vec3) {
            return PatchPoint{{}, Pick(lips ? Paint::Lips : Paint::Dark), u8vec4(255), 0.2f};
        });
}

std::shared_ptr<Texture> PaintPicture() {
    constexpr int ink = 0x14161f, white = 0xffffff, tooth = 0xfffaf0, deep = 0x6a1826, tongue = 0xf0787a;
    static constexpr int rows[PaintRows][PaintSteps] = {
        {ink, ink, ink, ink, white, white, white, white},
        {tooth, tooth, deep, deep, deep, tongue, tongue, tongue},
        {0xc23b55, 0xc23b55, 0xc23b55, 0xc23b55, 0xc23b55, 0xc23b55, 0xc23b55, 0xc23b55},
        {0xb9bec6, 0xb9bec6, 0xb9bec6, 0xb9bec6, 0xb9bec6, 0xb9bec6, 0xb9bec6, 0xb9bec6},
        {ink, ink, ink, ink, 0x2a2d3a, 0x2a2d3a, 0x2a2d3a, 0x2a2d3a},
        {white, white, white, white, white, white, white, white},
        {0xffd24a, 0xffd24a, 0xffd24a, 0xffd24a, 0xffd24a, 0xffd24a, 0xffd24a, 0xffd24a},
        {0xe0342e, 0xe0342e, 0xe0342e, 0xe0342e, white, white, 0xe0342e, 0xe0342e},
        {0x2f6fe0, 0x2f6fe0, 0x2f6fe0, 0x2f6fe0, white, white, 0x2f6fe0, 0x2f6fe0},
        {0xffc62a, 0xffc62a, 0xffc62a, 0xffc62a, ink, ink, 0xffc62a, 0xffc62a},
        {0x1f9a5c, 0x1f9a5c, 0x1f9a5c, 0x1f9a5c, white, white, 0x1f9a5c, 0x1f9a5c},
        {0x8a5a34, 0x8a5a34, 0x8a5a34, 0x8a5a34, 0x6b4226, 0x6b4226, 0x6b4226, 0x6b4226}};
    auto picture = std::make_shared<Texture>(PaintSteps, PaintRows);
    for (int row = 0; row < PaintRows; ++row)
        for (int step = 0; step < PaintSteps; ++step)
            picture->Pixels()[std::size_t(row * PaintSteps + step)] = Rgb(rows[row][step]);
    picture->smooth = picture->blurs = false;
    return picture;
}
} // namespace art
