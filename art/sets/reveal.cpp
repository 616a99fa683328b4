// A new car's first evening: the cloth that lies over it, and the light that falls onto it.
#include "art/kit/noise.h"
#include "art/sets/builders.h"

namespace art {
namespace {
// How high a car stands below the cloth, in metres from its middle.
float Covered(float x, float z) {
    const auto hill = [&](float at, float wide, float along, float high) {
        const float a = pow(abs(x / wide), 6.0f), b = pow(abs((z - at) / along), 4.0f);
        return pow(high * exp(-a - b), 6.0f);
    };
    return pow(hill(0, 1.3f, 2.5f, 0.62f) + hill(1.5f, 1.3f, 0.62f, 0.80f) +
                   hill(-1.45f, 1.3f, 0.66f, 0.84f) + hill(-0.1f, 0.85f, 1.15f, 1.16f) +
                   hill(-2.0f, 1.2f, 0.66f, 1.2f) + hill(2.3f, 1.3f, 0.6f, 0.55f),
               1 / 6.0f);
}
} // namespace

std::shared_ptr<Mesh> BuildCloth() {
    constexpr int Across = 48, Along = 84;
    constexpr float Wide = 1.62f, Long = 3.25f;
    Mesh mesh;
    AddPatch(mesh, Along + 1, Across + 1, [&](int a, int b) {
        const float u = 2 * float(b) / Across - 1, v = 2 * float(a) / Along - 1;
        // Its edge falls in folds to the ground.
        const float hangs = std::max(smoothstep(0.70f, 1.0f, abs(u)), smoothstep(0.82f, 1.0f, abs(v))),
                    fold = 0.07f * hangs * sin(18 * atan2(v * 2, u) + 7 * Noise(u * 3, v * 3, 5));
        const float x = u * (Wide + fold), z = v * (Long + fold);
        const float top = Covered(x, z) + 0.06f + 0.03f * Noise(x * 4, z * 4, 8);
        return PatchPoint{{x, mix(top, 0.02f, hangs), z}, {}, Rgb(0xffffff), 0.35f};
    });
    const std::size_t above = mesh.corners.size();
    for (std::size_t i = 0; i < above; i += 3) // seen from below too, while it flies
        for (const std::size_t k : {i, i + 2, i + 1})
            mesh.corners.push_back(mesh.corners[k]);
    return Finished(std::move(mesh));
}

// A cone of lit dust: bright at the lamp, nothing at the ground. Its lamp is at 0.
std::shared_ptr<Mesh> BuildBeam() {
    constexpr int Around = 28, Down = 6;
    Mesh mesh;
    AddPatch(mesh, Down + 1, Around + 1, [&](int a, int b) {
        const float t = float(a) / Down, angle = float(b) * 6.28318f / Around, wide = 0.12f + 1.9f * t;
        u8vec4 colour = Rgb(0xfff0d0);
        colour.a = uint8_t(46 * (1 - t) * (1 - t));
        return PatchPoint{{cos(angle) * wide, -6.4f * t, sin(angle) * wide}, {}, colour};
    });
    return Finished(std::move(mesh));
}
} // namespace art
