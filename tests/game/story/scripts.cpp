// Scripts: which line of a key counts, and what it does to the career.
#include "engine/scene/world.h"
#include "game/career/economy.h"
#include "game/career/race_data.h"
#include "game/story/string_script.h"
#include "game/tweaks/career.h"
#include "game/tweaks/driver.h"
#include "game/tweaks/garage.h"
#include <gtest/gtest.h>

namespace {
class Numbers : public BaseMonoContext { // answers what is asked of it
public:
    std::string UID() const override { return "Numbers"; }
    Value Contextualise(std::string_view key) override { return key; }
    void ContextSet(std::string_view, const Value& value) override { heard = value.Text(); }
    std::string heard;
    static void Describe(Type<Numbers>&) {}
};

class Scripts : public testing::Test {
protected:
    World world;
    Numbers& numbers = world.Scene().AddChild(Name("Numbers")).Add<Numbers>();
    StringScript& script = world.Scene().AddChild(Name("Script")).Add<StringScript>();

    Scripts() {
        Context::Box("N", &numbers);
        Economy& economy = world.Scene().AddChild(Name("Economy")).Add<Economy>();
        economy.buxValueScales = {1, 1, 1, 1, 1, 1};
        TWK::League = "F5";
        TWK::TotalBuxEarned = 0;
    }
    void Read(const char* text) {
        script.dict = StringScript::Read(text, [](std::string_view wrong) { ADD_FAILURE() << wrong; });
    }
};

TEST_F(Scripts, TheFirstLineThatCanBeMetCounts) {
    Read("[A]\tCostScaled(500)\tSet(N.Mood,N.low)\n"
         "[A]\tCostScaled(100)\tSet(N.Mood,N.high)\n"
         "// a comment\n[ALONE]\n[GIFT]\tAwardScaled(200)\n");
    const struct {
        int bux, alt, cost, left;
        const char* heard;
    } cases[] = {{600, 0, 500, 100, "low"}, {300, 1, 100, 200, "high"}, {50, -1, 100, 50, ""}};
    for (const auto& one : cases) {
        TWK::Bux = one.bux;
        numbers.heard.clear();
        EXPECT_EQ(StringScript::Prep("[A]{7}", 9), one.alt);
        EXPECT_EQ(TWK::Cost, one.cost) << "texts show the price";
        EXPECT_EQ(StringScript::PrepAndExecute("[A]"), one.alt);
        EXPECT_EQ(TWK::Bux, one.left);
        EXPECT_EQ(numbers.heard, one.heard);
    }
    EXPECT_EQ(StringScript::Prep("[ALONE]", 9), 9) << "a key without a command is none";
    StringScript::PrepAndExecute("[GIFT]");
    EXPECT_EQ(TWK::Bux, 250);
    EXPECT_EQ(TWK::TotalBuxEarned, 200);
}

TEST_F(Scripts, TweaksAndRivalsAreSet) {
    RaceData& grid = world.Scene().AddChild(Name("Grid")).Add<RaceData>();
    for (int seat = 0; seat < 3; ++seat) {
        TeamData& team = world.Scene().AddChild(Name("Team")).Add<TeamData>();
        team.teamName = std::to_string(seat);
        team.driver = team.Owner().Add<RacingDriver>();
        grid.teamsInRace.push_back(team);
    }
    TWK::RaceData = grid;
    TWK::TeamName = "2";
    Read("[A]\tSetString(League,F3)\tSetInt(Bux,-7)\tSetFloat(MilesDriven,0.5)\tRandomRivals(One,Two,Three)"
         "\n");
    EXPECT_EQ(StringScript::PrepAndExecute("[A]"), 0);
    EXPECT_EQ(std::tuple(std::string(TWK::League), int(TWK::Bux), float(TWK::MilesDriven)),
              std::tuple("F3", -7, 0.5f));
    Thing* const one = ContextBox::Get("One").unboxed.Object();
    Thing* const two = ContextBox::Get("Two").unboxed.Object();
    EXPECT_TRUE(one && two && one != two);
    EXPECT_EQ(ContextBox::Get("Three").unboxed.Object(), ContextFree::Inst().get())
        << "nobody races against himself";
}

TEST_F(Scripts, PricesAreRound) {
    const struct {
        const char* command;
        int cost;
    } cases[] = {{"Cost(N.550,0.5)", 250}, {"Cost(N.100,0.5)", 100}, {"Cost(N.199,1)", 150},
                 {"Cost(N.-149,1)", -100}, {"Cost(N.550,-1)", 100},  {"Cost(N.550)", 100}};
    for (const auto& one : cases) {
        Read(("[A]\t" + std::string(one.command)).c_str());
        TWK::Bux = 1000;
        StringScript::PrepAndExecute("[A]");
        EXPECT_EQ(TWK::Cost, one.cost) << one.command;
        EXPECT_EQ(TWK::Bux, 1000 - one.cost) << one.command;
    }
    EXPECT_EQ(TWK::TotalBuxEarned, 100) << "what was spent was not earned";
}

TEST_F(Scripts, ChancesShareAHundred) {
    Read("[A]\tChance(30)\n[A]\tChance(70)\n[A]\tSet(N.Mood,N.never)\n");
    int counts[3] = {};
    for (int i = 0; i < 2000; ++i)
        ++counts[StringScript::Prep("[A]", -1)];
    EXPECT_NEAR(counts[0], 600, 80);
    EXPECT_EQ(counts[2], 0);
}
} // namespace
