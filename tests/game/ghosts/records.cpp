// The best laps of a circuit: what is kept, what friends bring, and what is damaged.
#include "engine/base/fault.h"
#include "engine/scene/world.h"
#include "engine/store/folder.h"
#include "game/core/data/player_file.h"
#include "game/ghosts/hot_lap_event.h"
#include <fstream>
#include <gtest/gtest.h>
#include <unistd.h>

namespace {
class Records : public testing::Test {
protected:
    std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("records-" + std::to_string(::getpid()));
    World world;
    Object& place = world.Scene().AddChild(Name("Italy")).AddChild(Name("HL_F3"));

    Records() {
        world.Use<Folder>().Open(folder);
        PlayerFile::DeleteAllKeysStartingWith("A_");
    }
    ~Records() override { std::filesystem::remove_all(folder); }

    WorldEvent_HotLap& Event() { // as after a start of the game
        WorldEvent_HotLap& event = place.Add<WorldEvent_HotLap>();
        event.tier = 3;
        event.ObtainLeaderboardHandle();
        return event;
    }
    static LB_Entry Lap(int tenths) {
        LB_Entry lap;
        lap.time = tenths * 1000;
        lap.s1 = lap.s2 = lap.s3 = tenths * 10 / 3;
        lap.team = 204;
        return lap;
    }
    static GhostRecord Drive() { // two minutes
        GhostRecord record;
        record.Begin();
        for (int step = 0; step < 6000; ++step)
            record.Store(DriveMoment{});
        return record;
    }
};

TEST_F(Records, OnlyAFasterLapIsKept) {
    WorldEvent_HotLap& event = Event();
    EXPECT_TRUE(event.RecordTime(Lap(900), Drive()).changed);
    EXPECT_FALSE(event.RecordTime(Lap(900), Drive()).changed);
    const auto score = event.RecordTime(Lap(870), Drive());
    EXPECT_TRUE(score.changed);
    EXPECT_EQ(score.newRank, 1);
    const WorldEvent_HotLap& later = Event();
    EXPECT_EQ(later.offlineEntry.time, 870'000);
    EXPECT_TRUE(later.myRecord.RecordAvailable());
}

TEST_F(Records, ADamagedGhostCostsNoRecord) {
    Event().RecordTime(Lap(900), Drive());
    const std::filesystem::path file = folder / "Ghosts/ItalyHL_F3.lap";
    std::filesystem::resize_file(file, 1000);
    PlayerFile::SetInt("A_ItalyHL_F3_3_TE", -7);
    WorldEvent_HotLap& event = Event();
    EXPECT_EQ(event.offlineEntry.time, 900'000);
    EXPECT_EQ(event.offlineEntry.team, 200) << "some car of the league";
    EXPECT_FALSE(event.myRecord.RecordAvailable());
    EXPECT_TRUE(std::filesystem::exists(file.string() + ".damaged"));
    EXPECT_TRUE(event.RecordTime(Lap(890), Drive()).changed);
    EXPECT_TRUE(Event().myRecord.RecordAvailable());
}

// The same driver counts once, with his best lap; nonsense beside it harms nobody.
TEST_F(Records, FriendsStandInTheTable) {
    Event().RecordTime(Lap(900), Drive());
    std::filesystem::create_directories(folder / "Ghosts/Friends");
    const auto bring = [&](const char* name, const std::string& file) {
        std::ofstream(folder / "Ghosts/Friends" / name, std::ios::binary) << file;
    };
    for (const int tenths : {880, 910}) {
        LB_Entry lap = Lap(tenths);
        lap.name = "Ada";
        bring(("ItalyHL_F3 " + std::to_string(tenths) + ".lap").c_str(),
              WriteGhost({"A_ItalyHL_F3_3", lap, Drive()}));
    }
    bring("ItalyHL_F3 x.lap", std::string(2'000'000, '\xff'));
    const WorldEvent_HotLap& event = Event();
    ASSERT_EQ(event.lbFriendEntries.size(), 2u);
    EXPECT_EQ(event.GetLBEntry(LBType::Friends, 0).name, "Ada");
    EXPECT_EQ(event.GetLBEntry(LBType::Friends, 0).time, 880'000);
    EXPECT_EQ(event.offlineEntry.position, 2);
    EXPECT_TRUE(event.bestFriendRecord.RecordAvailable());
    EXPECT_TRUE(event.GetLBEntry(LBType::Friends, 2).Blank());
}
} // namespace
