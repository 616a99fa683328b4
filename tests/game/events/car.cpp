// What sponsors want, what the player's car costs, and what others lend it.
#include "game/events/buffs.h"
#include "game/events/car_upgrade_settings.h"
#include "game/events/goal_selection.h"
#include "game/events/upgrade_node.h"
#include "game/events/upgrade_tree.h"
#include "game/events/world_event.h"
#include "game/tweaks/career.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/story.h"
#include "tests/game/career/career.h"

namespace {
struct Garage : Career {
    CarUpgradeSettings* car;
    UpgradeTree* tree;
    Buffs* leases;
    GoalSelection* goals;

    Garage() {
        tree = &world.Kept().AddChild(Name("UpgradeTree")).Add<UpgradeTree>();
        tree->bodyshells.resize(15);
        for (Bodyshell& shell : tree->bodyshells)
            shell.leagues = {5};
        tree->bodyshells[0].owned = true;
        car = &world.Kept().AddChild(Name("F5Upgrades")).Add<CarUpgradeSettings>();
        goals = &world.Kept().AddChild(Name("GoalsF5")).Add<GoalSelection>();
        leases = &world.Kept().AddChild(Name("BuffsF5")).Add<Buffs>();
        world.Frame(0.02);
        CareerData::RefreshTweaks();
    }
};

TEST(Upgrades, EachLeagueSellsThreeLevels) {
    Garage garage;
    CarUpgradeSettings& car = *garage.car;
    const int first = car.costSpeed;
    CONT::Upgrades.Box().Item("Speed", 1);
    EXPECT_GT(car.costSpeed, first);
    EXPECT_EQ(car.CountRemainingUpgrades(), 23);
    for (const char* stat : {"Speed", "Acceleration", "Braking", "TyreWear", "TyreGrip", "Efficiency",
                             "Aerodynamics", "GearChange"})
        CONT::Upgrades.Box().Item(stat, 3);
    EXPECT_EQ(car.CheapestUpgradeCost(), CarUpgradeSettings::NoMore);
    EXPECT_FALSE(car.PurchaseAvailable());
    garage.tree->RefreshTweaks();
    EXPECT_EQ(TWK::VehicleTopSpeedMin, TWK::VehicleTopSpeedMax);
    // Better wings bring new body shells.
    EXPECT_EQ(garage.tree->CycleBodyShell(0, 5, 1), 1);
    EXPECT_EQ(garage.tree->CycleBodyShell(0, 5, -1), 2);

    CareerData::Save("DEFAULT");
    car.speed = 0;
    CareerData::Load();
    EXPECT_EQ(car.speed, 3);
}

TEST(Upgrades, ALeaseLendsLevelsForSomeLaps) {
    Garage garage;
    Buffs& leases = *garage.leases;
    std::set<std::string> teams;
    std::set<int> effects;
    for (Buffs::RandomBuff& offer : leases.availableBuffs) {
        EXPECT_GE(offer.laps, 3);
        teams.insert(offer.team);
        effects.insert(offer.positive);
    }
    EXPECT_EQ(std::pair(teams.size(), effects.size()), std::pair(std::size_t(3), std::size_t(3)));
    EXPECT_FALSE(teams.contains("Team9")) << "nobody borrows from himself";

    leases.availableBuffs[1] = {*teams.begin(), Buffs::Effect::TopSpeed, Buffs::Effect::Braking, 2, 0};
    leases.RefreshCosts();
    EXPECT_GE(leases.availableBuffs[1].cost, 10);
    leases.MakeActive(1);
    EXPECT_EQ(TWK::BuffLeaseOutcome, 1);
    EXPECT_EQ(Buffs::TopSpeed(3), 5);
    EXPECT_EQ(Buffs::Braking(3), 2);
    EXPECT_EQ(Buffs::Braking(0), 0);
    EXPECT_EQ(Buffs::ModString(Buffs::Effect::TopSpeed) + Buffs::ModString(Buffs::Effect::Braking) +
                  Buffs::ModString(Buffs::Effect::GearChange),
              "+2-10");
    Buffs::EndRace(5, true);
    EXPECT_EQ(leases.availableBuffs[0].laps, 0) << "one at a time is out";
    CareerData::Save("DEFAULT");
    leases.CancelActiveBuff();
    CareerData::Load();
    EXPECT_FALSE(Buffs::ConsumeLap());
    EXPECT_TRUE(Buffs::ConsumeLap());
    EXPECT_EQ(Buffs::TopSpeed(3), 3);

    leases.availableBuffs[2].positive = 44; // as a damaged save has it
    CareerData::Save("DEFAULT");
    CareerData::Load();
    EXPECT_NE(leases.availableBuffs[2].positive, Buffs::Effect::None) << "nobody lends nothing";
    EXPECT_LT(leases.availableBuffs[2].positive, Buffs::Effect::Count);
}

// Engine, a better one behind it, and two ways on from there.
TEST(Parts, AreResearchedAndBuiltInAlongAPath) {
    Career career;
    Object& top = career.world.Kept().AddSleeping(Name("Engine"));
    const auto add = [](Object& under, const char* name, int amount) -> UpgradeNode& {
        UpgradeNode& node = under.AddChild(Name(name)).Add<UpgradeNode>();
        node.notches = {{{{"Power", amount}}, 100, 2, 2}};
        return node;
    };
    UpgradeNode& base = top.Add<UpgradeNode>();
    base.isBaseComponent = base.installed = true;
    base.notches = {{{{"Power", 1}}, 0, 1, 1}};
    base.notchesOwned = 1;
    UpgradeNode& better = add(top, "Better", 2);
    UpgradeNode &fast = add(better.Owner(), "Fast", 3), &strong = add(better.Owner(), "Strong", 5);
    base.AddParent({});
    TWK::Bux = 250;
    const auto power = [&] {
        UpgradeNode::appliedMods.clear();
        base.ApplyInstalled();
        return UpgradeNode::appliedMods["Power"];
    };
    EXPECT_FALSE(fast.Accessible());
    better.PurchaseNotch();
    better.PurchaseNotch(); // somebody is at it
    EXPECT_EQ(TWK::Bux, 150);
    EXPECT_EQ(better.staffUsed, 2);
    EXPECT_FALSE(base.ResearchTick());
    EXPECT_EQ(power(), 1);
    EXPECT_TRUE(base.ResearchTick());
    EXPECT_EQ(power(), 3);
    fast.CompleteResearch();
    strong.CompleteResearch();
    EXPECT_EQ(power(), 6) << "the first one has the place";
    strong.UninstallTree();
    strong.Install();
    EXPECT_EQ(power(), 8);
    EXPECT_FALSE(base.UpgradeAvailable());
    EXPECT_EQ(strong.RepairCost(), 0);
    strong.wear = 30;
    EXPECT_GE(strong.RepairCost(), 20);
}

TEST(Sponsors, GoalsCountOnlyWhileTheyArePursued) {
    Garage garage;
    GoalSelection& goals = *garage.goals;
    using enum GoalSelection::Type;
    goals.IncWinGP();
    EXPECT_EQ(goals.progressWinGP, 0);
    goals.goal1 = Overtake;
    goals.goalOvertake = 1;
    goals.specOvertake = 3;
    for (int rival = 1; rival <= 5; ++rival) {
        goals.IncOvertake();
        EXPECT_EQ(goals.progressOvertake, rival >= 3 ? 1 : 0);
    }
    EXPECT_EQ(goals.countOvertake, 3);
    CareerData::Save("DEFAULT");
    goals.goal1 = None;
    goals.specOvertake = 0;
    CareerData::Load();
    EXPECT_EQ(std::pair(goals.goal1, goals.specOvertake), std::pair(Overtake, 3));
    EXPECT_EQ(CONT::Goals.Box().Item("FracOvertake").ToFloat(), 1);
    EXPECT_THROW(CONT::Goals.Box().Item("Goal1", "WinGP"), Fault);
}

TEST(Sponsors, WhatTheyWantFitsTogether) {
    Garage garage;
    GoalSelection& goals = *garage.goals;
    using enum GoalSelection::Type;
    std::set<GoalSelection::Type> seen;
    for (int offer = 0; offer < 100; ++offer) {
        goals.Randomise(offer);
        for (const auto goal : {goals.goal1, goals.goal2, goals.goal3}) {
            EXPECT_NE(goal, None);
            EXPECT_GE(goals.GetRewardValue(goal), 20);
            EXPECT_FALSE(goals.GetTargetDescription(goal).empty());
            seen.insert(goal);
        }
        if (goals.goal1 == WinGP) {
            EXPECT_FALSE(goals.IsGoalActive(PodiumGP));
        }
    }
    EXPECT_GT(seen.size(), 15u);
}
} // namespace
