// Curves, gradients, shuffles and held time.
#include "engine/base/values.h"
#include "engine/base/clock.h"
#include "engine/base/shuffle.h"
#include <gtest/gtest.h>
#include <set>

namespace {
TEST(Curve, RunsThroughItsKeysWithTheirSlopes) {
    Curve line, bent;
    ASSERT_TRUE(Read("0:1 50:0.8 100:0.2", line));
    ASSERT_TRUE(Read("0:0:0 1:1:0 2:1", bent));
    // Outside the keys the end values hold. Between two flat slopes bent follows 3x² - 2x³: at
    // 0.25 that is 0.1875 - 0.03125 = 0.15625.
    const std::tuple<const Curve*, float, float> points[] = {
        {&line, -5, 1},      {&line, 25, 0.9f},        {&line, 100, 0.2f}, {&line, 1e9f, 0.2f},
        {&bent, 0.5f, 0.5f}, {&bent, 0.25f, 0.15625f}, {&bent, 1.5f, 1},   {&bent, 1, 1},
    };
    for (const auto& [curve, x, y] : points)
        EXPECT_FLOAT_EQ(curve->At(x), y) << x;
    // Two keys at one place and keys running backwards are refused too.
    for (const char* wrong : {"0", "0:", "1:0 1:1", "2:0 1:0", "0:1:2:3:4", "0:nan:"})
        EXPECT_FALSE(Read(wrong, line)) << wrong;
}

TEST(Gradient, MixesItsNeighbours) {
    Gradient gradient;
    ASSERT_TRUE(Read("0:#ff0000 0.5:#ffff00 1:lime", gradient));
    // Halfway from red to yellow only green changes, from 0 to 0.5.
    EXPECT_EQ(gradient.At(0.25f), (Colour{1, 0.5f, 0, 1}));
    EXPECT_EQ(gradient.At(7), (Colour{0, 1, 0, 1}));
    EXPECT_FALSE(Read("0:red :red", gradient));
}

TEST(Shuffle, IsDecidedByItsSeed) {
    std::vector<int> one(20), same(20), other(20), none;
    for (auto* list : {&one, &same, &other})
        std::iota(list->begin(), list->end(), 0);
    Shuffle(one, 5, 60);
    Shuffle(same, 5, 60);
    Shuffle(other, 6, 60);
    Shuffle(none, 5, 60);
    EXPECT_EQ(one, same);
    EXPECT_NE(one, other);
    std::set<int> block;
    // Indexes 5 to 9 are the second round of five, and each round must give every number once. The
    // first round keeps its order, as index 3 shows.
    for (int index = 5; index < 10; ++index)
        block.insert(ShuffledRange(index, 5));
    EXPECT_EQ(block, (std::set{0, 1, 2, 3, 4}));
    EXPECT_EQ(ShuffledRange(3, 5), 3);
}

TEST(Clock, StandsStillWhileAnybodyHoldsIt) {
    Clock clock;
    clock.SetScale(2);
    TimeHold menu = clock.Hold(), hint = clock.Hold();
    // One hold is left, so the clock still stands.
    menu.Release();
    EXPECT_EQ(clock.BeginFrame(0.02), 0);
    EXPECT_EQ(clock.Scale(), 0);
    hint.Release();
    // BeginFrame returns the steps due: 0.02 at double scale is 0.04, two steps of 0.02. Real time
    // ran through both frames, unscaled.
    EXPECT_EQ(clock.BeginFrame(0.02), 2);
    EXPECT_EQ(clock.Time(), 0.04);
    EXPECT_EQ(clock.RealTime(), 0.04);

    TimeHold forgotten = clock.Hold();
    clock.BeginScene();
    EXPECT_FALSE(clock.Held()) << "no scene begins with the last one's holds";
    TimeHold own = clock.Hold();
    // Releasing a hold that BeginScene already dropped must not take away the new one.
    forgotten.Release();
    EXPECT_TRUE(clock.Held());
}

TEST(Clock, EachStepHasItsOwnTime) {
    Clock clock;
    // One step of 0.02 fits and 0.01 is left over. It survives BeginScene, so the next frame has
    // 0.06 and makes three steps.
    ASSERT_EQ(clock.BeginFrame(0.03), 1);
    clock.BeginStep();
    clock.EndSteps();
    clock.BeginScene();
    ASSERT_EQ(clock.BeginFrame(0.05), 3);
    for (int step = 1; step <= 3; ++step) {
        clock.BeginStep();
        // The first frame used up one step, so these stand at 0.04, 0.06 and 0.08.
        EXPECT_NEAR(clock.Time(), (step + 1) * Clock::Step, 1e-9);
    }
    clock.EndSteps();
    // After the steps, time is the sum of the frames, 0.03 + 0.05, while scene time counts only
    // the second.
    EXPECT_NEAR(clock.Time(), 0.08, 1e-9);
    EXPECT_NEAR(clock.SceneTime(), 0.05, 1e-9);
}
} // namespace
