// The game from its first start on, played by keys, pad and mouse alone.
#include "engine/base/text.h"
#include "game/career/perk.h"
#include "game/career/perk_registry.h"
#include "game/career/tier_context.h"
#include "game/core/data/cont.h"
#include "game/core/flow/pump.h"
#include "game/events/car_upgrade_settings.h"
#include "game/events/library.h"
#include "game/events/world_event.h"
#include "game/flow/calls.h"
#include "game/tweaks/career.h"
#include "game/tweaks/developers.h"
#include "game/tweaks/story.h"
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

Player::Nature Somebody(const char* usual, const char* skill, const char* scene) {
    const std::string device = Asked("PLAYER_DEVICE", usual);
    return {.device = device == "pad"     ? Player::Device::Pad
                      : device == "mouse" ? Player::Device::Mouse
                                          : Player::Device::Keys,
            .seed = std::stoull(Asked("PLAYER_SEED", "1")),
            .skill = std::stof(Asked("PLAYER_SKILL", skill)),
            .scene = Asked("PLAYER_SCENE", scene),
            .talks = std::getenv("PLAYER_TALKS") != nullptr,
            .data = Asked("PLAYER_DATA", "")};
}

// PLAYER_SEED, PLAYER_DEVICE, PLAYER_SKILL, PLAYER_SCENE and PLAYER_RACES let him play another game, or a
// longer one; PLAYER_RACES=all one to the last title. PLAYER_DATA is a folder that keeps it for ./run --data.
TEST(Keys, LeadFromTheFirstStartIntoACareer) {
    Player player(Somebody("keys", "0.95", Begin));
    const std::string races = Asked("PLAYER_RACES", "1");
    EXPECT_NO_THROW(player.Play([&] {
        const bool enough =
            races == "all" ? TWK::ShownVictoryCredits == 1 : TWK::CareerRaces >= std::stoi(races);
        return enough && player.InWorld().SceneName() == "MRC_UI";
    }));
    if (player.Began() == "MRC_Title") {
        EXPECT_TRUE(player.LearntAll());
        EXPECT_GE(player.Stops(), 1) << "the crew is met in the lessons";
    }
}

// Answers how many he can still buy.
int GiveParts(int levels) {
    CarUpgradeSettings& car = *CONT::Upgrades.Get();
    for (int* property : {&car.speed, &car.acceleration, &car.braking, &car.tyreWear, &car.tyreGrip,
                          &car.efficiency, &car.aerodynamics, &car.gearChange})
        *property += levels;
    return car.CountRemainingUpgrades();
}

// Two short rounds make a season here, and his car is better than it would be; all else is the game's own.
TEST(Keys, AShortSeasonLeadsIntoTheNextLeague) {
    Player player(Somebody("pad", "1", "MRC_UI"));
    player.Play([&] { return player.InWorld().clock.RealTime() > 1; });
    for (int league = 1; league <= 5; ++league)
        CONT::OtherTier(league)->seasonLength = 2;
    for (const auto& [key, event] : WorldEventsLibrary::Inst->worldEventsCache)
        if (event->raceType == "NormalRace")
            event->laps = 2;
    player.Enter("NormalRace");
    std::string league;
    int parts = 0;
    bool bought = false, called = false;
    player.Play([&] {
        if (league != TWK::League) {
            league = TWK::League;
            parts = GiveParts(2);
        }
        bought |= CONT::Upgrades->CountRemainingUpgrades() < parts;
        called |= dynamic_cast<const F_PhoneCall*>(FlowPump::Current()) != nullptr;
#ifdef __SANITIZE_ADDRESS__
        return TWK::CareerRaces == 2 && player.InWorld().SceneName() == "MRC_UI";
#else
        return Asked("PLAYER_RACES", "") == "all" ? TWK::ShownVictoryCredits == 1
                                                  : TWK::League == "F4" && CONT::Tier->seasonProgress == 1;
#endif
    });
#ifndef __SANITIZE_ADDRESS__ // two races are not always enough for that
    EXPECT_TRUE(bought);
    EXPECT_TRUE(called);
#endif
}

// He fills all five places for perks from one list, which shows three at a time.
TEST(Keys, AMouseReachesWhatLiesFurtherDownInAList) {
    Player player(Somebody("mouse", "1", "MRC_UI"));
    player.Want("[GARAGE]");
    player.Play([] { return FlowPump::Current() != nullptr; });
    for (const Ref<Perks::Perk>& perk : Perks::PerkRegistry::inst->allPerks)
        perk->owned = perk->staffType == CharType::Engineer;
    auto& places = CONT::Tier->activePerks;
    places.fill({});
    TWK::UnlockedPerkSlots = static_cast<int>(places.size());
    EXPECT_NO_THROW(player.Play([&] { return std::ranges::count(places, Ref<Perks::Perk>()) == 0; }));
}

#ifndef __SANITIZE_ADDRESS__
struct Outing {
    const char* kind;
    float skill;
    int levels;          // bought, of each property
    const char* reached; // one of these goals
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
    GiveParts(outing.levels);
    player.Play([&] { return TWK::CareerRaces > before && world.SceneName() == "MRC_UI"; });
    const WorldEvent& event = *WorldEvent::Current();
    EXPECT_EQ(event.raceType, outing.kind);
    const auto goals = event.Goals();
    const auto best =
        std::ranges::find_if(goals, [&](std::string_view goal) { return event.GoalIsComplete(goal); });
    return std::string(best == goals.end() ? "" : *best);
}

TEST(Keys, EachKindOfRaceIsWonByWhoIsGoodAndLostByWhoIsNot) {
    constexpr int Tries = 3; // luck has its say: who is good need not win each time
    const Outing table[] = {{"Checkpoint", 1, 0, "CHWinNoRewind"},
                            {"Elimination", 1, 2, "ELWinNoRewind"},
                            {"Elimination", 0.5f, 0, "ELComplete"},
                            {"HeadToHead", 1, 2, "RIWinNoRewind"},
                            {"HeadToHead", 0.5f, 0, "RIComplete"},
                            {"TimeTrial", 1, 1, "TTLowerWindow"},
                            {"Mirror", 1, 2, "MIFirst MISecond MIThird"},
                            {"NormalRace", 1, 3, "GPFirst GPSecond GPThird GPFourth GPFifth"}};
    for (const Outing& outing : table) {
        const std::vector<std::string_view> wanted = Split(outing.reached, ' ');
        std::string reached;
        for (int seed = 1; std::ranges::find(wanted, reached) == wanted.end() && seed <= Tries; ++seed)
            reached = BestGoal(outing, static_cast<std::uint64_t>(seed));
        EXPECT_NE(std::ranges::find(wanted, reached), wanted.end())
            << outing.kind << " at " << outing.skill << ": " << reached;
    }
}
#endif
} // namespace
