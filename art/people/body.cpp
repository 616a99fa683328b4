#include "art/people/body.h"

namespace art {
namespace {
constexpr float Neck = 0.36f, Ground = Soles - Neck;
constexpr float Main = 0.14f, Second = 0.39f, Third = 0.64f, Light = 0.78f, Dark = 0.97f;

void AddPiece(Mesh& mesh, const Room& room, float colour, const Form& form, float gloss = 0.08f) {
    AddClay(mesh, room, form, [&](Vec3) { return PatchPoint{{}, {colour, 0.5f}, u8vec4(255), gloss}; });
}

// All of it was modelled with a longer neck.
void Lift(Mesh& mesh) {
    for (MeshPoint& point : mesh.points)
        point.at.y += Neck;
}

struct Arm {
    Vec3 elbow, hand;
};
// Left and right; where the hands are says what somebody does.
constexpr Arm Arms[PoseCount][2] = {
    {{{2.05f, -4.35f, -0.25f}, {1.95f, -5.45f, 0.25f}}, {{-2.05f, -4.35f, -0.25f}, {-1.95f, -5.45f, 0.25f}}},
    {{{2.45f, -1.90f, 0.05f}, {2.25f, -0.35f, 0.15f}}, {{-2.45f, -1.90f, 0.05f}, {-2.25f, -0.35f, 0.15f}}},
    {{{2.45f, -2.00f, 0.05f}, {2.00f, -0.45f, 0.25f}}, {{-2.15f, -4.20f, -0.2f}, {-1.15f, -4.95f, 0.55f}}},
    {{{2.60f, -1.95f, 0.30f}, {2.35f, -0.40f, 0.55f}}, {{-2.15f, -4.20f, -0.2f}, {-1.15f, -4.95f, 0.55f}}},
    {{{1.85f, -3.85f, 0.45f}, {0.30f, -3.35f, 1.45f}}, {{-1.85f, -3.85f, 0.45f}, {-0.30f, -3.35f, 1.45f}}},
    {{{1.95f, -3.95f, 0.75f}, {1.25f, -3.45f, 2.10f}}, {{-1.95f, -3.95f, 0.75f}, {-1.25f, -3.45f, 2.10f}}}};

float Collar(Vec3 p) {
    return Cut(Egg(p, {0, -1.98f, -0.18f}, {0.66f, 0.34f, 0.62f}),
               Egg(p, {0, -1.62f, 0.10f}, {0.50f, 0.42f, 0.60f}), 0.05f);
}
float Trunk(Vec3 p) {
    const float chest = Egg(p, {0, -3.05f, -0.18f}, {1.42f, 1.20f, 0.86f}),
                hips = Egg(p, {0, -4.75f, -0.16f}, {1.10f, 0.85f, 0.78f});
    return Join(Join(chest, hips, 0.7f), Egg(BothSides(p), {0.95f, -2.55f, -0.20f}, {0.62f, 0.52f, 0.58f}),
                0.3f);
}
} // namespace

void AddShoulders(Mesh& mesh) {
    const Room room{{-2.6f, -3.9f, -1.4f}, {2.6f, -1.4f, 1.2f}, 0.18f};
    const auto off = [](Vec3 p) { return -3.75f - p.y; };
    AddPiece(mesh, room, Main, [&](Vec3 p) { return Meet(Trunk(p), off(p)); });
    AddPiece(mesh, room, Second, [&](Vec3 p) {
        const Vec3 both = BothSides(p);
        return Meet(Bar(both, {1.42f, -2.72f, -0.2f}, {1.80f, -4.3f, -0.2f}, 0.56f, 0.46f), off(p));
    });
    AddPiece(mesh, {{-0.8f, -2.5f, -1}, {0.8f, -1.5f, 0.7f}, 0.05f}, Third, Collar);
    EndLine(mesh);
    AddPiece(mesh, {{-0.2f, -3.9f, 0.2f}, {0.2f, -2.0f, 1}, 0.04f}, Dark,
             [&](Vec3 p) { return Meet(Meet(Shell(Trunk(p), 0.03f), abs(p.x) - 0.045f), off(p)); });
    AddPiece(mesh, {{0.3f, -3.3f, 0.2f}, {1.1f, -2.6f, 1}, 0.05f}, Light, [](Vec3 p) { // a badge
        return Meet(Shell(Trunk(p), 0.035f),
                    Box({p.x, p.y, 0}, {0.68f, -2.95f, 0}, {0.28f, 0.15f, 1}, 0.06f));
    });
    Lift(mesh);
}

void AddBody(Mesh& mesh, int pose, float coarse) {
    const Room room{{-3.2f, Ground - 0.1f, -1.4f}, {3.2f, 0.6f, 2.0f}, 0.2f * coarse};
    AddPiece(mesh, room, Main, [](Vec3 p) {
        const Vec3 both = BothSides(p);
        const float leg = Join(Bar(both, {0.55f, -4.9f, -0.16f}, {0.66f, -6.6f, -0.08f}, 0.56f, 0.46f),
                               Bar(both, {0.66f, -6.6f, -0.08f}, {0.70f, -8.0f, -0.14f}, 0.46f, 0.38f), 0.2f);
        return Join(Trunk(p), leg, 0.25f);
    });
    AddPiece(mesh, {{-0.8f, -2.5f, -1}, {0.8f, -1.5f, 0.7f}, 0.08f * coarse}, Third, Collar);
    AddPiece(mesh, {{-1.4f, -4.9f, -1.2f}, {1.4f, -4.1f, 1}, 0.09f * coarse}, Third,
             [](Vec3 p) { return Meet(Trunk(p) - 0.05f, abs(p.y + 4.45f) - 0.13f, 0.04f); });
    AddPiece(mesh, {{-1.4f, Ground - 0.1f, -0.9f}, {1.4f, -7.4f, 1}, 0.10f * coarse}, Dark, [](Vec3 p) {
        const Vec3 both = BothSides(p);
        const float shoe =
            Join(Egg(both, {0.74f, -8.25f, 0.16f}, {0.42f, 0.40f, 0.72f}),
                 Bar(both, {0.70f, -7.8f, -0.14f}, {0.70f, -8.2f, -0.14f}, 0.44f, 0.44f), 0.15f);
        return Meet(shoe, Ground - p.y, 0.05f);
    });
    for (int side = 0; side < 2; ++side) {
        const Arm& arm = Arms[pose][side];
        const Vec3 shoulder(side ? -1.38f : 1.38f, -2.62f, -0.18f),
            low = min(min(shoulder, arm.elbow), arm.hand) - 0.75f,
            high = max(max(shoulder, arm.elbow), arm.hand) + 0.75f;
        AddPiece(mesh, {low, high, 0.12f * coarse}, Second, [&](Vec3 p) {
            return Join(Bar(p, shoulder, arm.elbow, 0.52f, 0.42f), Bar(p, arm.elbow, arm.hand, 0.42f, 0.34f),
                        0.12f);
        });
        const Vec3 way = normalize(arm.hand - arm.elbow);
        AddPiece(mesh, {arm.hand - 0.8f, arm.hand + 0.9f, 0.09f * coarse}, Light, [&](Vec3 p) {
            const float palm = Egg(p, arm.hand + way * 0.30f, Vec3(0.40f)),
                        cuff = Bar(p, arm.hand - way * 0.10f, arm.hand + way * 0.10f, 0.38f, 0.38f);
            return Join(Join(palm, cuff, 0.05f),
                        Egg(p, arm.hand + way * 0.28f + Vec3(side ? 0.32f : -0.32f, 0.08f, 0.12f),
                            Vec3(0.17f, 0.22f, 0.17f)),
                        0.05f);
        });
    }
    Lift(mesh);
}
} // namespace art
