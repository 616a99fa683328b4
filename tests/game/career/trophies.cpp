// Trophies are won once, and told of one after the other.
#include "engine/animation/types.h"
#include "engine/canvas/types.h"
#include "engine/store/store.h"
#include "game/career/trophy_cabinet.h"
#include "game/core/data/player_file.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/story.h"
#include "tests/game/career/career.h"
#include <filesystem>
#include <unistd.h>

namespace {
struct Trophies : testing::Test {
    Career career;
    TrophyCabinet* cabinet;
    Trophies() {
        AddAnimationTypes(career.types);
        AddCanvasTypes(career.types);
        cabinet = career.loader.Load("career.Trophies", career.world.Scene()).Get<TrophyCabinet>().Get();
    }
};

TEST_F(Trophies, AreAwardedOnceAndSaved) {
    TrophyCabinet::Award("WinGP");
    EXPECT_EQ(TWK::LastTrophyAwarded, "WinGP");
    TWK::LastTrophyAwarded = "";
    TrophyCabinet::Award("WinGP");
    EXPECT_EQ(TWK::LastTrophyAwarded, "");
    EXPECT_EQ(cabinet->owned.size(), 1u);
    for (const char* race : {"NormalRace", "Mirror", "HotLap", "TimeTrial", "Mirror", "Checkpoint"})
        TrophyCabinet::FinishedEvent(race);
    EXPECT_FALSE(TrophyCabinet::Awarded("OneOfEach"));
    TrophyCabinet::FinishedEvent("Elimination");
    EXPECT_TRUE(TrophyCabinet::Awarded("OneOfEach"));

    CareerData::Save("DEFAULT");
    cabinet->owned = {"Customise"};
    CareerData::Load();
    EXPECT_EQ(cabinet->owned, (List<std::string>{"WinGP", "OneOfEach"}));
    EXPECT_TRUE(cabinet->inspected.empty());
    TWK::ChampsCompleted = 1;
    TrophyCabinet::UpdateProgress();
    EXPECT_EQ(TrophyCabinet::Progress("UnlockSilver"), 0.5f);
    EXPECT_EQ(TrophyCabinet::Progress("WinGP"), -1);
}

TEST_F(Trophies, PopUpsComeOneAfterTheOther) {
    TrophyCabinet::Notify("OneStopFail");
    TrophyCabinet::Award("WinGP");
    const auto pass = [&](double seconds) {
        for (int i = 0; i < seconds * 20; ++i)
            career.world.Frame(0.05);
    };
    pass(1);
    EXPECT_TRUE(cabinet->canvas->Switched());
    EXPECT_EQ(cabinet->queued.size(), 1u);
    pass(4);
    EXPECT_TRUE(cabinet->queued.empty());
    EXPECT_TRUE(cabinet->canvas->Switched());
    pass(5);
    EXPECT_FALSE(cabinet->canvas->Switched());
}

// Who made room and started again would lose the race that he has just driven.
TEST_F(Trophies, OnlyWhereNothingWillBeSavedThePlayerIsToldToStartAgain) {
    PlayerFile::onFailure();
    EXPECT_EQ(cabinet->queued.back(), "NotSaved");
    const auto folder = std::filesystem::temp_directory_path() / ("full-" + std::to_string(::getpid()));
    std::filesystem::create_directories(folder / "saved.db-wal"); // in the way of each save
    career.world.Use<Store>().Open(folder / "saved.db");
    PlayerFile::onFailure();
    EXPECT_EQ(cabinet->queued.back(), "NeverSaved");
    std::filesystem::remove_all(folder);
}
} // namespace
