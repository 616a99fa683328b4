// Records of the players before one screen.
#include "engine/scene/world.h"
#include "game/core/data/player_file.h"
#include "game/story/tag_database.h"
#include <gtest/gtest.h>

namespace {
TEST(Tags, EachLayoutHasItsLapAndAllShareARow) {
    TLARecord ada;
    ada.tla = "ADA";
    ada.UpdateTrackRecord("Valdor", 5,
                          {.position = 1, .points = 10, .bestLap = 90, .totalTime = 300, .score = 7});
    ada.UpdateTrackRecord("Valdor Alt", 5,
                          {.position = 3, .points = 4, .bestLap = 70, .totalTime = 250, .score = 2});
    ada.UpdateTrackRecord("Valdor Mirror", 5, {.position = 2, .bestLap = 95});
    ada.UpdateTrackRecord("Valdor", 4, {.position = 4, .bestLap = 60});
    ASSERT_EQ(ada.trackRecords.data.size(), 4u) << "a row a league, and one for all of its tracks";
    const TLARecord::TrackRecord &track = ada.trackRecords.data[0], &all = ada.trackRecords.data[1];
    EXPECT_EQ(track.track + " " + all.track, "Valdor OVRL");
    EXPECT_EQ(track.totalPoints, 10);
    EXPECT_EQ(all.totalPoints, 14);
    EXPECT_EQ(track.bestTotalTime, 250);
    EXPECT_EQ(track.bestScore, 7);
    EXPECT_EQ(track.AverageFinish(), 2);
    const struct {
        const char* asked;
        float lap;
    } laps[] = {{"Valdor", 90}, {"Valdor Alt", 70}, {"Valdor Mirror", 95}};
    for (const auto& one : laps) {
        TLARecord::TrackRecord::SetRelevant(one.asked);
        EXPECT_EQ(track.RelevantLapTime(), one.lap) << one.asked;
    }
    EXPECT_EQ(ada.numRaces, 4);
    EXPECT_EQ(ada.numWins, 1);
}

TEST(Tags, TheMachineRemembers) {
    World world;
    PlayerFile::Open(world);
    TLADatabase& records = world.Scene().AddChild(Name("Records")).Add<TLADatabase>();
    for (const char* tla : {"ADA", "BOB"}) {
        TLARecord& player = records.records.data.emplace_back();
        player.tla = tla;
        for (const int tier : {5, 3})
            player.UpdateTrackRecord("Valdor", tier, {.position = tier, .bestLap = 80});
    }
    TLADatabase::RecordVictory("ADA", "BOB");
    TLADatabase::RecordVictory("ADA", "BOB");
    records.Save();
    records.records = {};
    records.victoryList = {};
    records.Load();
    EXPECT_EQ(records.Victories("ADA", "BOB"), 2);
    EXPECT_EQ(records.Victories("BOB", "ADA"), 0);
    EXPECT_EQ(records.CollateRecords("Valdor Alt", 3).size(), 2u);
    const auto sums = records.CollateAndSumRecordsAcrossAllTiers("Valdor Mirror");
    ASSERT_EQ(sums.size(), 2u);
    EXPECT_EQ(sums[1].tla, "BOB");
    EXPECT_EQ(sums[1].totalFinishPos, 8);

    // Half of the text is lost: the players come back from what is kept of each.
    PlayerFile::SetString("TLARecords", PlayerFile::GetString("TLARecords").substr(0, 99));
    records.Load();
    ASSERT_EQ(records.records.data.size(), 2u);
    EXPECT_EQ(records.Find("BOB")->numRaces, 2);
    EXPECT_EQ(PlayerFile::GetString("TLARecordsDamaged").size(), 99u);
    records.RemoveRecords({records.CollateRecords("Valdor")[1]});
    EXPECT_EQ(records.CollateRecords("Valdor").size(), 3u);
    EXPECT_EQ(records.CollateRecords("Valdor", 3).size(), 1u);
}
} // namespace
