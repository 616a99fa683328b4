/*
 * Turns the name of a theme into light, colours and scenery settings, and alters that light for
 * rain, clouds and the game's axes. A table pairs names with functions; ThemeNames lists it and
 * ThemeOf calls the one that matches. Forest, harbour and desert are written out in full, while
 * the others copy one of them, directly or through another, and change some fields, so an edit to
 * a base reaches its heirs. AddRain serves both ThemeOf, for full rain, and Clouded, which mixes
 * towards it.
 */
#include "art/circuit/theme.h"
#include "engine/base/fault.h"

namespace art {
namespace {
// Mountains and Lake start from this, and Winter and Autumn from those: a value changed here shows
// in each of them that does not set its own. The sun need not have length 1 (here it is about
// 0.82), as ThemeOf normalizes it. Named fields must keep the order in which the structs declare
// them.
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
// City starts from this and keeps its ground and town, but not its light or water. As towers stays
// 0, the front of the town gets no towers, and a few may still rise behind it.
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
            .trees = 0.5f,
            .water = true,
            .town = true};
}
// With lamps at 1, rain takes the night branch of AddRain, so the low sun stays where it is.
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

// High meadows at noon, under a deep blue sky.
Theme MountainsTheme() {
    Theme theme = ForestTheme();
    // A reference, so that the lines below change theme itself; a copy would be lost on return.
    Daylight& light = theme.light;
    light.sun = {-0.46f, 0.72f, 0.34f};
    light.sunLight = {3.3f, 3.0f, 2.5f};
    light.zenith = {0.025f, 0.12f, 0.46f};
    light.horizon = {0.50f, 0.72f, 0.95f};
    light.haze = 0.00050f;
    theme.grass[0] = 0x5a8a34;
    theme.grass[1] = 0x86a044;
    theme.grass[2] = 0x4a7436;
    theme.rock = 0x9a9aa2;
    theme.accent = 0x1c60d8;
    theme.kerb[0] = 0x1c54b8;
    theme.hills = 215;
    theme.trees = 0.42f;
    return theme;
}
// A late summer's morning beside still water.
Theme LakeTheme() {
    // Mood, road, gravel, rock and exposure remain those of the forest.
    Theme theme = ForestTheme();
    Daylight& light = theme.light;
    light.sun = {-0.62f, 0.36f, -0.44f};
    light.sunLight = {3.1f, 2.15f, 1.30f};
    light.above = {0.30f, 0.38f, 0.60f};
    light.zenith = {0.055f, 0.17f, 0.46f};
    light.horizon = {0.90f, 0.70f, 0.56f};
    light.glow = {0.95f, 0.62f, 0.30f};
    light.haze = 0.00085f;
    light.cloudBright = {1.25f, 1.08f, 0.92f};
    light.cloudDark = {0.58f, 0.54f, 0.66f};
    theme.grass[1] = 0x8a9440;
    theme.accent = 0x14a078;
    theme.kerb[0] = 0x118a5e;
    theme.hills = 70;
    theme.trees = 0.8f;
    theme.water = true;
    return theme;
}
// Deep snow on a clear, cold day.
Theme WinterTheme() {
    // Zenith and haze come from the mountains unchanged, and glow and clouds from the forest
    // through them.
    Theme theme = MountainsTheme();
    Daylight& light = theme.light;
    light.sun = {-0.58f, 0.42f, 0.40f};
    light.sunLight = {2.35f, 2.05f, 1.75f};
    light.above = {0.34f, 0.46f, 0.74f};
    light.below = {0.30f, 0.34f, 0.44f};
    light.horizon = {0.66f, 0.78f, 0.94f};
    light.exposure = 0.80f;
    theme.grass[0] = 0xe4ebf4;
    theme.grass[1] = 0xf6f9fd;
    theme.grass[2] = 0xd2deec;
    theme.rock = 0x8a90a4;
    theme.gravel = 0xc4c8d2;
    theme.accent = 0xe0262c;
    theme.kerb[0] = 0xd8232a;
    theme.hills = 170;
    theme.trees = 0.6f;
    theme.snow = true;
    theme.leaves = {0.62f, 0.74f, 0.74f}; // frost below the snow
    theme.turned = 0.25f;
    return theme;
}
// The lake's woods in October.
Theme AutumnTheme() {
    // All of the lake's light stays, and its water and hills too; only colours and leaves differ.
    Theme theme = LakeTheme();
    theme.grass[0] = 0x6a7a34;
    theme.grass[1] = 0x9a8c44;
    theme.grass[2] = 0x54682e;
    theme.accent = 0xe87a1c;
    theme.kerb[0] = 0xd8641a;
    theme.leaves = {0.96f, 0.46f, 0.10f};
    // Needed along with leaves: turned is how much of that colour shows, and it is 0 unless set.
    theme.turned = 0.72f;
    return theme;
}
// Streets between towers after sunset, under lamps.
Theme CityTheme() {
    Theme theme = HarbourTheme();
    // Replaces the whole light, unlike the themes above that change single fields: whatever is not
    // named here gets its default and not the harbour's value.
    theme.light = {.sun = {0.55f, 0.40f, -0.50f},
                   .sunLight = {0.34f, 0.38f, 0.62f},
                   .above = {0.12f, 0.13f, 0.27f},
                   .below = {0.10f, 0.08f, 0.11f},
                   .zenith = {0.010f, 0.014f, 0.070f},
                   .horizon = {0.30f, 0.15f, 0.26f},
                   .glow = {0.22f, 0.14f, 0.20f},
                   .haze = 0.00070f,
                   .exposure = 1.15f,
                   .lamps = 1,
                   .lampLight = {2.2f, 1.95f, 1.55f},
                   .cloudBright = {0.36f, 0.24f, 0.36f},
                   .cloudDark = {0.08f, 0.07f, 0.16f}};
    theme.accent = 0xc02a8a;
    theme.kerb[0] = 0xc8247a;
    theme.hills = 26;
    theme.water = false;
    theme.towers = 0.45f;
    return theme;
}

// Late light under dark clouds, lamps on.
void AddRain(Daylight& a) {
    // Sun direction, above, below, glow and exposure are kept here. Sunlight and bright clouds are
    // multiplied, so a second call would darken them again: 0.4 of the sunlight, then 0.16.
    if (a.lamps >= 1) { // at night it only gets murkier
        a.sunLight *= 0.4f;
        a.zenith = {0.03f, 0.03f, 0.07f};
        a.horizon = {0.20f, 0.14f, 0.20f};
        a.cloudBright *= 0.6f;
        a.haze = 0.0016f;
        return;
    }
    // Only the height is set, so shadows keep their compass direction. The length changes with it:
    // the forest's sun becomes (0.50, 0.30, 0.42), and once normalized its height is 0.42 instead
    // of 0.61.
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
    // Below 1, so that this light still counts as day in the test at the top.
    a.lamps = 0.75f;
    a.lampLight = {2.1f, 1.75f, 1.2f};
}

} // namespace

namespace {
// A new theme needs a line here to be found. The order is the one that ThemeNames gives, and a
// theme is made only when its function is called.
constexpr std::pair<const char*, Theme (*)()> themes[] = {
    {"forest", ForestTheme},       {"harbour", HarbourTheme}, {"desert", DesertTheme},
    {"mountains", MountainsTheme}, {"lake", LakeTheme},       {"city", CityTheme},
    {"winter", WinterTheme},       {"autumn", AutumnTheme}};
}

const std::vector<std::string>& ThemeNames() {
    // Filled at the first call and kept until the program ends, so the returned reference stays
    // valid.
    static const std::vector<std::string> names = [] {
        std::vector<std::string> all;
        for (const auto& [name, make] : themes)
            all.emplace_back(name);
        return all;
    }();
    return names;
}

// The name must match exactly, capitals included. Site calls this while it is constructed, so an
// unknown theme means that no site comes into being.
Theme ThemeOf(const std::string& name, bool rain) {
    for (auto& [known, make] : themes)
        if (name == known) {
            Theme t = make();
            if (rain)
                AddRain(t.light);
            // Must come after AddRain, which sets the sun's height alone and so spoils its length.
            t.light.sun = normalize(t.light.sun);
            return t;
        }
    throw Fault("no theme '" + name + "'");
}

Daylight Clouded(const Theme& theme, float clouds) {
    Daylight storm = theme.light;
    AddRain(storm);
    // AddRain may have lowered the sun. With the same sun on both sides, the mix leaves it in
    // place.
    storm.sun = theme.light.sun;
    Daylight light = Mix(theme.light, storm, clouds);
    // Only at a full storm do the lamps that come out of the mix stay.
    if (clouds < 1) // nobody switches lamps on for a few clouds
        light.lamps = theme.light.lamps;
    return light;
}

Daylight InGame(Daylight light) {
    // The parameter is a copy, so the caller's light keeps its metres. Convert just once: a second
    // call would turn the sun and divide the haze again.
    light.sun = ToGame(light.sun);
    // Haze is per length: if a metre were 10 units, 0.0006 a metre would be 0.00006 a unit.
    light.haze /= UnitsAMetre;
    return light;
}
} // namespace art
