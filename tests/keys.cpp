// The game from its first start on, played by keys, pad and mouse alone.
#include "game/core/data/cont.h"
#include "game/events/car_upgrade_settings.h"
#include "game/events/world_event.h"
#include "game/tweaks/career.h"
#include "game/tweaks/developers.h"
#include "tools/player.h"
#include <cstdlib>
#include <gtest/gtest.h>

namespace {
std::string Asked(const char* name, const char* usual) {
    const char* text = std::getenv(name);
    return text ? text : usual;
}

#ifdef __SANITIZE_ADDRESS__ // ten times as slow
constexpr const char* Begin = "MRC_UI";
#else
constexpr const char* Begin = "MRC_Title";
#endif

// PLAYER_SEED, PLAYER_DEVICE, PLAYER_SKILL, PLAYER_SCENE and PLAYER_RACES let him play another game, or a
// longer one.
TEST(Keys, LeadFromTheFirstStartIntoACareer) {
    const std::string device = Asked("PLAYER_DEVICE", "keys");
    Player player({.device = device == "pad"     ? Player::Device::Pad
                             : device == "mouse" ? Player::Device::Mouse
                                                 : Player::Device::Keys,
                   .seed = std::stoull(Asked("PLAYER_SEED", "1")),
                   .skill = std::stof(Asked("PLAYER_SKILL", "0.95")),
                   .scene = Asked("PLAYER_SCENE", Begin),
                   .talks = std::getenv("PLAYER_TALKS") != nullptr});
    const int races = std::stoi(Asked("PLAYER_RACES", "1"));
    EXPECT_NO_THROW(
        player.Play([&] { return TWK::CareerRaces >= races && player.InWorld().SceneName() == "MRC_UI"; }));
    if (player.Began() == "MRC_Title") {
        EXPECT_TRUE(player.LearntAll());
        EXPECT_GE(player.Stops(), 1) << "the crew is met in the lessons";
    }
}

#ifndef __SANITIZE_ADDRESS__
// From the list of events to the garage, each in a career of its own in which everything is open.
TEST(Keys, EachKindOfRaceIsWonByWhoIsGoodAndLostByWhoIsNot) {
    const struct {
        const char* kind;
        float skill;
        int levels; // bought, of each property
        const char* reached;
    } table[] = {
        {"Checkpoint", 1, 0, "CHWinNoRewind"},  {"Elimination", 0.92f, 3, "ELWinNoRewind"},
        {"Elimination", 0.5f, 0, "ELComplete"}, {"HeadToHead", 1, 3, "RIWinNoRewind"},
        {"TimeTrial", 1, 1, "TTLowerWindow"},
    };
    const std::string asked = Asked("PLAYER_KIND", "");
    for (const auto& [kind, skill, levels, reached] : table) {
        if (!asked.empty() && asked != kind)
            continue;
        Player player({.skill = skill, .scene = "MRC_UI", .talks = std::getenv("PLAYER_TALKS") != nullptr});
        player.Enter(kind);
        const World& world = player.InWorld();
        player.Play([&] { return world.clock.RealTime() > 1; });
        TWK::UnlockAllGPS = 1;
        const int before = TWK::CareerRaces;
        CarUpgradeSettings& car = *CONT::Upgrades.Get();
        for (int* property : {&car.speed, &car.acceleration, &car.braking, &car.tyreWear, &car.tyreGrip,
                              &car.efficiency, &car.aerodynamics, &car.gearChange})
            *property += levels;
        EXPECT_NO_THROW(
            player.Play([&] { return TWK::CareerRaces > before && world.SceneName() == "MRC_UI"; }));
        const WorldEvent& event = *WorldEvent::Current();
        EXPECT_EQ(event.raceType, kind);
        const auto goals = event.Goals();
        const auto best =
            std::ranges::find_if(goals, [&](std::string_view goal) { return event.GoalIsComplete(goal); });
        EXPECT_EQ(best == goals.end() ? "" : *best, reached) << kind << " at " << skill;
    }
}
#endif
} // namespace
