#include "art/sets/sets.h"
#include "art/circuit/theme.h"
#include "art/sets/builders.h"

namespace art {
ArtSource::Recipe<Scenery> FindSet(const std::string& name) {
    return name == "set/garage" ? BuildGarage : ArtSource::Recipe<Scenery>();
}
ArtSource::Recipe<Mesh> FindSetMesh(const std::string& name) {
    constexpr std::pair<const char*, std::shared_ptr<Mesh> (*)()> sets[] = {
        {"set/podium", BuildPodium}, {"set/podium-numbers", BuildPodiumNumbers},
        {"set/bottle", BuildBottle}, {"set/tyre", BuildTyre},
        {"set/arm", BuildArm},       {"set/cloth", BuildCloth},
        {"set/beam", BuildBeam},     {"crew/socket", BuildSocket},
        {"set/flag", BuildFlag},     {"set/flag-stand", BuildFlagStand}};
    for (const auto& [known, build] : sets)
        if (name == known)
            return build;
    constexpr std::pair<const char*, std::shared_ptr<Mesh> (*)(int)> crews[] = {
        {"crew/side/", BuildCrewSide},   {"crew/left/", BuildCrewLeft},   {"crew/guns/", BuildCrewGuns},
        {"crew/front/", BuildCrewFront}, {"crew/board/", BuildCrewBoard}, {"crew/hose/", BuildCrewHose},
        {"crew/sign/", BuildBoard},      {"crew/cheer/", BuildCrewCheer}, {"set/fans/", BuildFans}};
    for (const auto& [known, build] : crews)
        for (int team = 0; name.starts_with(known) && team < 10; ++team)
            if (name == known + std::to_string(team))
                return [build, team] { return build(team); };
    return {};
}

ArtSource::Recipe<TrackPlan> FindSetPlan(const std::string& name) {
    if (!FindSet(name))
        return {};
    return [name] {
        auto plan = std::make_shared<TrackPlan>();
        plan->name = plan->sky = name;
        return plan;
    };
}

std::shared_ptr<Daylight> HomeLight(const Theme& theme, float clouds) {
    auto light = std::make_shared<Daylight>(InGame(clouds > 0 ? Clouded(theme, clouds) : theme.light));
    light->lamps = 1;
    light->lampLight = {2.0f, 1.78f, 1.45f};
    return light;
}

// Bright and even, from above and in front; what the lamps add is baked into the garage.
ArtSource::Recipe<Daylight> FindSetLight(const std::string& name) {
    if (name != "set/garage")
        return {};
    return [] {
        return std::make_shared<Daylight>(InGame({.sun = normalize(Vec3(0.30f, 1, 0.45f)),
                                                  .sunLight = {0.62f, 0.58f, 0.52f},
                                                  .above = {0.10f, 0.13f, 0.20f},
                                                  .below = {0.08f, 0.08f, 0.10f},
                                                  .zenith = {0.80f, 0.84f, 0.90f},
                                                  .horizon = {0.34f, 0.38f, 0.44f},
                                                  .glow = {0.2f, 0.2f, 0.2f},
                                                  .haze = 0,
                                                  .exposure = 1,
                                                  .lamps = 1,
                                                  .lampLight = {1.25f, 1.18f, 1.05f}}));
    };
}
} // namespace art
