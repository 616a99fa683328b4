#include "art/circuit/mechanic.h"

namespace art {
namespace {
constexpr int Ink = 0x1a1c22, Glove = 0x24262c;

struct Limb {
    Vec3 joint, end;
};
struct Build { // left, then right; he looks along z
    Vec3 hips, chest, head;
    Limb legs[2], arms[2];
};
constexpr Build Builds[] = {
    {{0, 0.88f, 0},
     {0, 1.32f, 0},
     {0, 1.66f, 0.02f},
     {{{-0.13f, 0.48f, 0.03f}, {-0.15f, 0.07f, 0}}, {{0.13f, 0.48f, 0.03f}, {0.15f, 0.07f, 0}}},
     {{{-0.36f, 1.08f, -0.02f}, {-0.32f, 0.84f, 0.14f}}, {{0.36f, 1.08f, -0.02f}, {0.32f, 0.84f, 0.14f}}}},
    {{0, 0.84f, -0.04f},
     {0, 1.28f, 0.02f},
     {0, 1.61f, 0.08f},
     {{{-0.15f, 0.47f, 0.08f}, {-0.19f, 0.07f, 0}}, {{0.15f, 0.47f, 0.08f}, {0.19f, 0.07f, 0}}},
     {{{-0.38f, 1.05f, 0.10f}, {-0.27f, 0.92f, 0.38f}}, {{0.38f, 1.05f, 0.10f}, {0.27f, 0.92f, 0.38f}}}},
    {{0, 0.46f, -0.05f},
     {0, 0.88f, 0.10f},
     {0, 1.20f, 0.20f},
     {{{-0.17f, 0.48f, 0.36f}, {-0.17f, 0.07f, 0.36f}}, {{0.16f, 0.08f, 0.12f}, {0.17f, 0.09f, -0.32f}}},
     {{{-0.34f, 0.64f, 0.28f}, {-0.09f, 0.50f, 0.50f}}, {{0.34f, 0.64f, 0.28f}, {0.09f, 0.48f, 0.42f}}}},
    {{0, 0.88f, 0},
     {0, 1.32f, 0},
     {0, 1.66f, 0.02f},
     {{{-0.15f, 0.48f, 0.03f}, {-0.20f, 0.07f, 0}}, {{0.15f, 0.48f, 0.03f}, {0.20f, 0.07f, 0}}},
     {{{-0.36f, 1.14f, 0.16f}, {-0.10f, 1.28f, 0.36f}}, {{0.36f, 1.12f, 0.16f}, {0.06f, 1.05f, 0.36f}}}},
    {{0, 0.88f, 0},
     {0, 1.32f, 0},
     {0, 1.66f, 0.02f},
     {{{-0.13f, 0.48f, 0.03f}, {-0.15f, 0.07f, 0}}, {{0.13f, 0.48f, 0.03f}, {0.15f, 0.07f, 0}}},
     {{{-0.36f, 1.08f, -0.02f}, {-0.32f, 0.84f, 0.14f}}, {{0.40f, 1.34f, 0.18f}, {0.42f, 1.50f, 0.46f}}}},
    {{0, 0.88f, 0}, // leans forward, both fists up
     {0, 1.27f, 0.20f},
     {0, 1.58f, 0.36f},
     {{{-0.13f, 0.48f, 0.03f}, {-0.15f, 0.07f, 0}}, {{0.13f, 0.48f, 0.03f}, {0.15f, 0.07f, 0}}},
     {{{-0.46f, 1.50f, 0.32f}, {-0.42f, 1.84f, 0.40f}}, {{0.46f, 1.44f, 0.36f}, {0.44f, 1.74f, 0.54f}}}}};

void Helmet(Pen pen, Vec3 at, int colour, int stripe) {
    pen.Ball(at, 0.205f, colour, 10);
    pen.Ball(at + Vec3(0, 0, 0.012f), 0.207f, Ink, 10, {0.36f, 0.60f, 0.03f, 0.47f});
    pen.Ball(at + Vec3(0, 0.004f, 0), 0.208f, stripe, 10, {0.24f, 0.32f, 0, 1});
}

void Face(Pen pen, Vec3 at, int skin, int cap) {
    pen.Ball(at, 0.19f, skin, 8);
    pen.Ball(at + Vec3(0, 0.015f, -0.01f), 0.205f, cap, 8, {0, 0.44f, 0, 1});
    const auto box = [&](Vec3 middle, Vec3 half, int colour) {
        pen.Box(at + middle - half, at + middle + half, colour);
    };
    box({0, 0.065f, 0.24f}, {0.13f, 0.012f, 0.08f}, cap);
    box({0, -0.03f, 0.195f}, {0.022f, 0.03f, 0.025f}, skin);
    for (const float side : {-1.0f, 1.0f}) {
        box({side * 0.065f, 0.015f, 0.172f}, {0.024f, 0.030f, 0.012f}, 0xffffff);
        box({side * 0.060f, 0.010f, 0.182f}, {0.012f, 0.018f, 0.006f}, Ink);
        box({side * 0.195f, 0, 0}, {0.025f, 0.05f, 0.045f}, Ink);
    }
}
} // namespace

void DrawTube(Pen pen, Vec3 from, Vec3 to, float thick, float thin, int colour) {
    const Vec3 up = normalize(to - from),
               side = normalize(cross(up, abs(up.z) < 0.8f ? Vec3(0, 0, 1) : Vec3(1, 0, 0)));
    const mat4 along(vec4(side, 0), vec4(up, 0), vec4(cross(side, up), 0), vec4(from, 1));
    Pen{pen.m, pen.f * along}.Skin({{{0, distance(from, to), 0}, thin, thin}, {{0, 0, 0}, thick, thick}},
                                   colour, 6);
}

void DrawMechanic(Pen pen, Stance stance, int suit, int stripe, int skin, int helmet) {
    const Build& build = Builds[int(stance)];
    const Vec3 spine = build.chest - build.hips, neck = build.chest + Vec3(0, 0.11f, 0.02f);
    for (int i = 0; i < 2; ++i) {
        const float side = i ? 1.0f : -1.0f;
        const Limb &leg = build.legs[i], &arm = build.arms[i];
        const Vec3 shoulder = build.chest + Vec3(side * 0.25f, 0.02f, 0);
        DrawTube(pen, build.hips + Vec3(side * 0.10f, 0, 0), leg.joint, 0.125f, 0.095f, suit);
        DrawTube(pen, leg.joint, leg.end, 0.095f, 0.075f, suit);
        const Vec3 foot = leg.end + Vec3(0, -0.01f, 0.05f);
        pen.Box(foot - Vec3(0.065f, 0.06f, 0.12f), foot + Vec3(0.065f, 0.05f, 0.13f), Ink);
        pen.Ball(shoulder, 0.105f, stripe, 6);
        DrawTube(pen, shoulder, arm.joint, 0.085f, 0.07f, suit);
        DrawTube(pen, arm.joint, mix(arm.joint, arm.end, 0.8f), 0.07f, 0.06f, suit);
        pen.Ball(arm.end, 0.075f, Glove, 6);
    }
    const auto ring = [&](float along, float wide, float deep) {
        return Pen::Ring{build.hips + spine * along, wide, deep};
    };
    pen.Skin({{neck, 0.08f, 0.08f}, ring(1.08f, 0.24f, 0.13f), ring(0.80f, 0.265f, 0.165f)}, suit, 8);
    pen.Skin({ring(0.80f, 0.268f, 0.168f), ring(0.58f, 0.258f, 0.168f)}, stripe, 8);
    pen.Skin({ring(0.58f, 0.255f, 0.165f), ring(0.08f, 0.205f, 0.145f)}, suit, 8);
    pen.Skin({ring(0.08f, 0.21f, 0.15f), ring(-0.10f, 0.20f, 0.145f)}, Ink, 8);
    if (helmet)
        Helmet(pen, build.head, helmet, stripe);
    else
        Face(pen, build.head, skin, suit);
}
} // namespace art
