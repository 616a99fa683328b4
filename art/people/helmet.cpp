// An open helmet, its visor up. The pattern runs over it as a height from 0 to 1, which picks a colour from
// the helmet's own row of four: so any pattern wears any colours, with clean edges.
#include "art/kit/helmets.h"
#include "art/people/wear.h"

namespace art {
namespace {
float Dome(Vec3 p, float more) {
    const float crown = Egg(p, {0, 0.22f, -0.06f}, Vec3(1.30f, 1.34f, 1.34f) + more);
    const float chin = Egg(p, {0, -0.72f, 0.26f}, Vec3(1.06f, 0.72f, 1.06f) + more);
    return Join(crown, chin, 0.5f);
}
float Opening(Vec3 p) { // for the face
    return Box({p.x, p.y, 0}, {0, -0.04f, 0}, {0.86f - 0.1f * p.y * p.y, 0.50f, 1}, 0.3f) +
           (p.z < 0.1f ? 9 : 0);
}
PatchPoint VisorGlass(Vec3) {
    return {{}, {0.5f, 0.75f}, u8vec4(255), 1.0f};
}
} // namespace

float HelmetPattern(Vec3 p, int kind) {
    switch (kind) {
    case 0: // a band over the middle
        return abs(p.x) * 1.1f;
    case 1: // rings from above
        return (1.55f - p.y) * 0.42f;
    case 2: // wings that sweep back
        return 0.42f + 0.5f * (p.y - 0.35f) + 0.28f * p.z - 0.15f * abs(p.x);
    case 3: // a star from the crown
        return 0.5f + 0.45f * sin(atan2(p.x, p.z) * 4);
    case 4: // halves
        return 0.5f + p.x * 0.9f;
    default: // a wave
        return (1.4f - p.y) * 0.45f + 0.10f * sin(atan2(p.x, p.z) * 5);
    }
}

void AddHelmet(Mesh& mesh, int pattern) {
    const Room room{{-1.6f, -1.7f, -1.6f}, {1.6f, 1.8f, 1.6f}, 0.085f};
    const auto hollow = [](Vec3 p) {
        const float shell = Cut(Dome(p, 0), Dome(p, -0.13f), 0.02f);
        return Cut(Cut(shell, Opening(p), 0.06f), p.y + 1.28f, 0.05f);
    };
    AddClay(mesh, room, hollow, [&](Vec3 p) {
        const bool inside = Dome(p, -0.06f) < 0;
        return PatchPoint{{},
                          {clamp(HelmetPattern(p, pattern), 0.01f, 0.99f), 0.25f},
                          inside ? u8vec4(60, 60, 70, 255) : u8vec4(255),
                          inside ? 0.0f : 0.9f};
    });
    const auto visor = [](Vec3 p) {
        const float band = Box({p.x, p.y, 0}, {0, 0.74f, 0}, {1.04f, 0.22f, 1}, 0.14f) + (p.z < 0 ? 9 : 0);
        return Meet(Shell(Dome(p, 0.08f), 0.06f), band, 0.02f);
    };
    AddClay(mesh, room, visor, VisorGlass);
}

void AddClosedHelmet(Mesh& mesh) {
    constexpr float Cell = 0.16f;
    const Room room{{-1.6f, -1.7f, -1.6f}, {1.6f, 1.8f, 1.6f}, Cell};
    const auto shell = [](Vec3 p) { return Cut(Dome(p, 0), p.y + 1.28f, 0.05f); };
    AddClay(mesh, room, shell, [](Vec3 p) {
        return PatchPoint{{}, {abs(p.x) < 0.3f ? 0.4f : 0.1f, 0.25f}, u8vec4(255), 0.9f};
    });
    const auto visor = [](Vec3 p) {
        const float band = Box({p.x, p.y, 0}, {0, 0.56f, 0}, {1.15f, 0.34f, 1}, 0.14f) + (p.z < 0 ? 9 : 0);
        return Meet(Dome(p, 0.07f), band, 0.02f);
    };
    AddClay(mesh, room, visor, VisorGlass);
}
} // namespace art
