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
struct Outing {
    const char* kind;
    float skill;
    int levels; // bought, of each property
    const char* reached;
};

// From the list of events to the garage, in a career of its own in which everything is open. Answers the best
// goal that he reached.
std::string BestGoal(const Outing& outing, std::uint64_t seed) {
    Player player({.seed = seed,
                   .skill = outing.skill,
                   .scene = "MRC_UI",
                   .talks = std::getenv("PLAYER_TALKS") != nullptr});
    player.Enter(outing.kind);
    const World& world = player.InWorld();
    player.Play([&] { return world.clock.RealTime() > 1; });
    TWK::UnlockAllGPS = 1;
    const int before = TWK::CareerRaces;
    CarUpgradeSettings& car = *CONT::Upgrades.Get();
    for (int* property : {&car.speed, &car.acceleration, &car.braking, &car.tyreWear, &car.tyreGrip,
                          &car.efficiency, &car.aerodynamics, &car.gearChange})
        *property += outing.levels;
    player.Play([&] { return TWK::CareerRaces > before && world.SceneName() == "MRC_UI"; });
    const WorldEvent& event = *WorldEvent::Current();
    EXPECT_EQ(event.raceType, outing.kind);
    const auto goals = event.Goals();
    const auto best =
        std::ranges::find_if(goals, [&](std::string_view goal) { return event.GoalIsComplete(goal); });
    return std::string(best == goals.end() ? "" : *best);
}

TEST(Keys, EachKindOfRaceIsWonByWhoIsGoodAndLostByWhoIsNot) {
    constexpr int Tries = 5; // luck has its say: who is good need not win each time
    const Outing table[] = {{"Checkpoint", 1, 0, "CHWinNoRewind"},
                            {"Elimination", 0.92f, 3, "ELWinNoRewind"},
                            {"Elimination", 0.5f, 0, "ELComplete"},
                            {"HeadToHead", 1, 3, "RIWinNoRewind"},
                            {"TimeTrial", 1, 1, "TTLowerWindow"}};
    for (const Outing& outing : table) {
        std::string reached;
        for (int seed = 1; reached != outing.reached && seed <= Tries; ++seed)
            reached = BestGoal(outing, static_cast<std::uint64_t>(seed));
        EXPECT_EQ(reached, outing.reached) << outing.kind << " at " << outing.skill;
    }
}
#endif
} // namespace
