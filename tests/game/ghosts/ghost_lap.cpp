// Drives that are noted and played again, and the files in which they are passed on.
#include "game/ghosts/ghost_lap.h"
#include "engine/base/fault.h"
#include <gtest/gtest.h>

namespace {
DriveMoment At(float x, float intent = 1) {
    DriveMoment moment;
    moment.position = {x, 300, -5000}; // higher and further than a track is
    moment.rotation = Rotation({0, 90, 0});
    moment.accelerationIntent = intent;
    return moment;
}

GhostRecord Drive(int steps) {
    GhostRecord record;
    record.Begin();
    for (int step = 0; step < steps; ++step)
        record.Store(At(static_cast<float>(step)));
    return record;
}

// Each second step is noted, the ones between lie in the middle, and the last one only ends a way.
TEST(Ghosts, ADriveIsPlayedStepByStep) {
    GhostRecord record = Drive(5);
    ASSERT_EQ(record.recordOffset, 3 * GhostRecord::FrameSize);
    for (int round = 0; round < 2; ++round) {
        record.BeginPlayback();
        for (const float x : {0, 1, 2, 3}) {
            ASSERT_TRUE(record.Retrieve());
            EXPECT_NEAR(record.position.x, x, 0.001f);
            EXPECT_NEAR(record.position.y, 256, 0.01f);
            EXPECT_NEAR(record.position.z, -3000, 0.01f);
            EXPECT_NEAR(record.velocity.x, 50, 0.1f);
            EXPECT_NEAR(Turn(record.rotation).y, 90, 0.05f);
        }
        EXPECT_FALSE(record.Retrieve());
        EXPECT_FALSE(record.Retrieve()) << "it stays at its end";
    }
    EXPECT_FALSE(Drive(1).Retrieve());
    EXPECT_FLOAT_EQ(Drive(200).EstimatedTime(), 4);
}

TEST(Ghosts, ADriveThatIsTooLongKeepsItsBeginning) {
    GhostRecord record = Drive(2 * GhostRecord::MostFrames + 50);
    EXPECT_EQ(record.recordOffset, GhostRecord::MostFrames * GhostRecord::FrameSize);
    record.SetNotes(std::string(64, '\xff')); // no car was ever there, and yet one can follow
    while (record.Retrieve())
        EXPECT_TRUE(record.Check());
}

GhostLap Lap() {
    GhostLap lap{"A_ItalyHL_F3Full_3", {}, Drive(3100)};
    lap.entry.name = "Ada";
    lap.entry.team = 204;
    lap.entry.time = 601234;
    lap.entry.s1 = 2000, lap.entry.s2 = 2000, lap.entry.s3 = 2012;
    return lap;
}

TEST(Ghosts, AFriendReadsTheLapThatWasWritten) {
    GhostLap lap = Lap();
    lap.entry.name = "Ada <b>[GO]";
    const GhostLap read = ReadGhost(WriteGhost(lap), lap.event, 3);
    EXPECT_EQ(read.entry.name, "Ada bGO") << "names bring no marks";
    EXPECT_EQ(read.entry.time, lap.entry.time);
    EXPECT_EQ(read.entry.s3, lap.entry.s3);
    EXPECT_EQ(read.record.Notes(), lap.record.Notes());
}

TEST(Ghosts, AFileThatIsNoLapOfThisCircuitIsRefused) {
    const std::string good = WriteGhost(Lap());
    std::string damaged = good;
    damaged[good.size() / 2] ^= 1;
    const auto with = [](auto change) {
        GhostLap lap = Lap();
        change(lap);
        return WriteGhost(lap);
    };
    const std::pair<std::string, const char*> files[] = {
        {"", "no recorded lap"},
        {"<html>404</html>", "no recorded lap"},
        {good.substr(0, 9), "cut off"},
        {good.substr(0, good.size() - 1), "cut off"},
        {good + "x", "damaged"},
        {damaged, "damaged"},
        {with([](GhostLap& lap) { lap.event = "A_ItalyHL_F3Short_3"; }), "elsewhere"},
        {with([](GhostLap& lap) { lap.entry.team = 404; }), "another league"},
        {with([](GhostLap& lap) { lap.entry.team = -1; }), "another league"},
        {with([](GhostLap& lap) { lap.entry.time = 0; }), "in that time"},
        {with([](GhostLap& lap) { lap.entry.s2 = LB_Entry::None; }), "in that time"},
        {with([](GhostLap& lap) { lap.entry.s1 = 100; }), "do not make up"},
        {with([](GhostLap& lap) { lap.record = Drive(100); }), "ends before"},
    };
    for (const auto& [file, why] : files)
        try {
            ReadGhost(file, "A_ItalyHL_F3Full_3", 3);
            ADD_FAILURE() << "accepted although: " << why;
        } catch (const Fault& fault) {
            EXPECT_NE(std::string(fault.what()).find(why), std::string::npos) << fault.what() << " / " << why;
        }
    for (std::size_t end = 0; end < good.size(); end += 97) // wherever the line broke
        EXPECT_THROW(ReadGhost(std::string_view(good).substr(0, end), "A_ItalyHL_F3Full_3", 3), Fault);
}
} // namespace
