#include "art/circuit/theme.h"
#include "engine/base/fault.h"

namespace art {
namespace {
Theme ForestTheme() {
    return {.mood = Mood::forest,
            .light = {.sun = {0.50f, 0.50f, 0.42f},
                      .sunLight = {3.25f, 2.75f, 2.05f},
                      .above = {0.31f, 0.45f, 0.70f},
                      .below = {0.16f, 0.20f, 0.12f},
                      .zenith = {0.045f, 0.19f, 0.56f},
                      .horizon = {0.56f, 0.75f, 0.92f},
                      .glow = {0.60f, 0.52f, 0.36f},
                      .haze = 0.00072f,
                      .exposure = 0.93f,
                      .cloudBright = {1.22f, 1.20f, 1.14f},
                      .cloudDark = {0.46f, 0.57f, 0.74f}},
            .road = 0x54555c,
            .runoff = 0x666870,
            .gravel = 0xc9ae7c,
            .grass = {0x466e31, 0x688640, 0x34582c},
            .rock = 0x8a8880,
            .accent = 0xe0262c,
            .kerb = {0xd8232a, 0xf4f4f0},
            .hills = 120,
            .trees = 0.92f};
}
Theme HarbourTheme() {
    return {.mood = Mood::harbour,
            .light = {.sun = {-0.62f, 0.66f, -0.20f},
                      .sunLight = {3.2f, 2.75f, 2.1f},
                      .above = {0.34f, 0.50f, 0.78f},
                      .below = {0.25f, 0.22f, 0.18f},
                      .zenith = {0.035f, 0.21f, 0.66f},
                      .horizon = {0.58f, 0.80f, 0.98f},
                      .glow = {0.50f, 0.42f, 0.28f},
                      .haze = 0.00060f,
                      .exposure = 0.92f,
                      .cloudBright = {1.25f, 1.22f, 1.15f},
                      .cloudDark = {0.52f, 0.64f, 0.82f}},
            .road = 0x50525a,
            .runoff = 0x585a62,
            .gravel = 0xc8b48c,
            .grass = {0x5f8a3a, 0x809a48, 0xa89e7c},
            .rock = 0xc2b49a,
            .accent = 0x1273c8,
            .kerb = {0x1663c4, 0xf4f4f0},
            .hills = 62,
            .trees = 0.5f};
}
Theme DesertTheme() {
    return {.mood = Mood::desert,
            .light = {.sun = {-0.84f, 0.15f, 0.42f},
                      .sunLight = {2.1f, 0.80f, 0.36f},
                      .above = {0.19f, 0.17f, 0.40f},
                      .below = {0.13f, 0.08f, 0.10f},
                      .zenith = {0.016f, 0.024f, 0.15f},
                      .horizon = {0.92f, 0.33f, 0.20f},
                      .glow = {1.5f, 0.58f, 0.18f},
                      .haze = 0.00052f,
                      .exposure = 1.08f,
                      .lamps = 1,
                      .lampLight = {2.1f, 1.95f, 1.62f},
                      .cloudBright = {1.25f, 0.52f, 0.36f},
                      .cloudDark = {0.17f, 0.10f, 0.26f}},
            .road = 0x5a5860,
            .runoff = 0x6c6670,
            .gravel = 0xb88a5c,
            .grass = {0xb27a4c, 0xc88f58, 0x94603e},
            .rock = 0x9c5030,
            .accent = 0x6a3fc0,
            .kerb = {0x0aa49a, 0xf6f0e6},
            .hills = 55,
            .trees = 0.22f};
}

// Late light under dark clouds, lamps on.
void AddRain(Daylight& a) {
    a.sun = {a.sun.x, 0.30f, a.sun.z};
    a.sunLight = {0.62f, 0.46f, 0.34f};
    a.above = {0.24f, 0.30f, 0.42f};
    a.below = {0.10f, 0.11f, 0.12f};
    a.zenith = {0.10f, 0.14f, 0.22f};
    a.horizon = {0.42f, 0.42f, 0.46f};
    a.glow = {0.62f, 0.36f, 0.18f};
    a.cloudBright = {0.62f, 0.62f, 0.66f};
    a.cloudDark = {0.16f, 0.20f, 0.28f};
    a.haze = 0.0016f;
    a.exposure = 1.25f;
    a.lamps = 0.75f;
    a.lampLight = {2.1f, 1.75f, 1.2f};
}

} // namespace

Theme ThemeOf(const std::string& name, bool rain) {
    const std::pair<const char*, Theme (*)()> themes[] = {
        {"forest", ForestTheme}, {"harbour", HarbourTheme}, {"desert", DesertTheme}};
    for (auto& [known, make] : themes)
        if (name == known) {
            Theme t = make();
            if (rain)
                AddRain(t.light);
            t.light.sun = normalize(t.light.sun);
            return t;
        }
    throw Fault("no theme '" + name + "'");
}

Daylight InGame(Daylight light) {
    light.sun = ToGame(light.sun);
    light.haze /= UnitsAMetre;
    return light;
}
} // namespace art
