#include "engine/base/log.h"
#include "game/core/tools/blends.h"
#include "game/core/tools/chance.h"
#include "game/core/tools/collections.h"
#include "game/core/tools/floats.h"
#include <gtest/gtest.h>
#include <set>

namespace {
using namespace MyExtensions;

TEST(Collections, Remainders) {
    for (const auto& [a, b, result] : std::initializer_list<std::array<int, 3>>{
             {-1, 5, 4}, {-5, 5, 0}, {-6, 5, 4}, {7, 5, 2}, {7, 0, 0}, {INT_MIN, 5, 2}})
        EXPECT_EQ(PosMod(a, b), result) << a << " " << b;
    EXPECT_EQ(HighestCommonFactor(12, 18), 6);
    EXPECT_EQ(HighestCommonFactor(7, 0), 7);
}

TEST(Collections, Rotate) {
    for (const auto& [amount, result] :
         std::map<int, std::string>{{1, "bcda"}, {-1, "dabc"}, {6, "cdab"}, {0, "abcd"}}) {
        std::string list = "abcd";
        Rotate(list, amount);
        EXPECT_EQ(list, result) << amount;
    }
}

TEST(Collections, ClosestIsTheFirstOfTheNearest) {
    const std::vector<int> list{9, 4, 6, 5};
    EXPECT_EQ(Closest(list, [](int x) { return std::abs(x - 5.0f) / (x == 5 ? 0 : 1); }), 4)
        << "not a number never is";
    EXPECT_EQ(Closest(std::vector<int>(), [](int) { return 0.0f; }), 0);
}

TEST(Chance, AShuffleComesOutTheSame) {
    std::vector<int> list(20), again;
    std::iota(list.begin(), list.end(), 0);
    const std::vector<int> sorted = again = list;
    Shuffle(list, -7, 40);
    Shuffle(again, -7, 40);
    EXPECT_EQ(list, again);
    Shuffle(again, 8, 40);
    EXPECT_NE(list, again);
    std::ranges::sort(list);
    EXPECT_EQ(list, sorted);
    Shuffle(again = {}, 1, 10);

    EXPECT_EQ(ShuffledRange(3, 5), 3);
    std::set<int> block;
    for (int i = 5; i < 10; ++i)
        block.insert(ShuffledRange(i, 5));
    EXPECT_EQ(block, (std::set<int>{0, 1, 2, 3, 4}));
    EXPECT_GT(ThisMinute(), 1'064'000'000) << "later than 2023";
}

TEST(Blends, FrameRatesDoNotShow) {
    EXPECT_NEAR(FR_LerpScaled(0.1f, 1.0 / 60), 0.1f, 1e-6f);
    EXPECT_NEAR(FR_LerpScaled(0.1f, 1.0 / 30), 0.19f, 1e-6f);
    EXPECT_EQ(FR_LerpScaled(0.1f, 0), 0);
    EXPECT_NEAR(FR_ScaleScaled(0.9f, 1.0 / 120), std::sqrt(0.9f), 1e-6f);
    EXPECT_EQ(FixedRandomScaled(7), 3);
    EXPECT_EQ(FixedRandomScaled(-7), -4);
    EXPECT_EQ(Lerp(1.5f, 2, 4), 4);
    EXPECT_EQ(Lerp(-1, Vec2(2, 4)), 2);
    for (float x : {0.0f, 0.3f, 1.0f})
        EXPECT_NEAR(Ease(x), x, 1e-6f);
    EXPECT_EQ(Ease(1, 3, 2), 1);
    EXPECT_EQ(Bezier::GetPoint(Vec3(0), Vec3(1), Vec3(5), Vec3(7), 2), Vec3(7));
}

TEST(Floats, ComeBackInOrder) {
    Floats buffer(8);
    std::size_t at = 0;
    const glm::quat turn(0.1f, 0.2f, 0.3f, 0.4f);
    Push(buffer, at, Vec3(1, 2, 3));
    Push(buffer, at, turn);
    Push(buffer, at, true);
    EXPECT_THROW(Push(buffer, at, true), Fault);
    at = 0;
    EXPECT_EQ(PullVector3(buffer, at), Vec3(1, 2, 3));
    EXPECT_EQ(PullQuat(buffer, at), turn);
    EXPECT_EQ(buffer[3], turn.x);
    EXPECT_TRUE(PullBool(buffer, at));
    EXPECT_EQ(at, 8u);
}
} // namespace
