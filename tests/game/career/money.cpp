// Prices are round sums that people would name.
#include "game/career/economy.h"
#include "game/tweaks/driver.h"
#include "tests/game/career/career.h"

namespace {
TEST(Money, SumsAreRoundedDownToWhatPeopleSay) {
    struct Case {
        float value;
        int step, least, sum;
    };
    for (const Case& c : {Case{139, 20, 20, 120},
                          {7, 20, 20, 20},
                          {-139, 20, 20, -120},
                          {260, 50, 100, 250},
                          {140, 50, 100, 100},
                          {0, 20, 20, 20}})
        EXPECT_EQ(Economy::RoundDown(c.value, c.step, c.least), c.sum) << c.value;
}

TEST(Money, TablesAreReadToTheirEndAndNotBeyond) {
    Career career;
    Economy& economy = *Economy::inst;
    economy.buxAwards[5] = {0, 40};
    economy.minionHireCost = {10, 20, 30, 40};
    economy.staffLevelCost = {0, 100};
    economy.happinessPurchaseCosts[5].values = {100, 150};
    economy.repairCosts = {200};
    TWK::MinionsTotal = 1;
    EXPECT_EQ(Economy::RandomAward(5), 50);
    EXPECT_EQ(Economy::ExtraMinionsCost(3), 30 + 40 + 40);
    EXPECT_EQ(Economy::ExtraMinionsCost(0), 0);
    EXPECT_EQ(Economy::StaffLevelCost(0), 100);
    EXPECT_EQ(Economy::StaffLevelCost(1), 0);
    EXPECT_EQ(Economy::HappinessPurchaseCost(5, 8, 1), 140);
    EXPECT_EQ(Economy::RepairBux(1, 3, 90, 60), 200);
    EXPECT_EQ(Economy::RepairBux(1, 3, 0, 60), 0);
    economy.upgradeCosts = {104};
    EXPECT_EQ(Economy::UpgradeBux(1, 0), 100); // to multiples of 5 in the lowest league
    Career::GoToLeague(1);
    EXPECT_EQ(Economy::UpgradeBux(1.1f, 0), 100);
}
} // namespace
