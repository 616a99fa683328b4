// Perks change what they say they change, for as long as their owner can work.
#include "game/career/perk_kinds.h"
#include "game/career/sponsor_perk.h"
#include "game/tweaks/story.h"
#include "tests/game/career/career.h"

namespace {
using Perks::PerkRegistry;

struct PerksTest : testing::Test {
    Career career;
    PerksTest() {
        for (Ref<Perks::Perk>& slot : career.Tier().activePerks)
            slot = {};
        for (const CharType post : {CharType::Engineer, CharType::Commercial, CharType::PitCrew}) {
            StaffCharacter& who = *career.Cast().GetHiredStaff(post);
            who.personality = {};
            who.happiness = 0;
        }
    }
    static Perks::Perk& Get(const char* name) { return *PerkRegistry::inst->GetPerkByName(name); }
    void Slot(std::initializer_list<const char*> names) {
        std::size_t slot = 0;
        career.Tier().activePerks.fill({});
        for (const char* name : names) {
            Get(name).owned = true;
            career.Tier().activePerks[slot++] = Get(name);
        }
        PerkRegistry::ApplyCareerPerks();
    }
};

TEST_F(PerksTest, EachChangesItsOwnValue) {
    const auto all = [] {
        using R = PerkRegistry;
        return std::vector<float>{R::slipstreamRangeMod,
                                  R::slipstreamDecayMod,
                                  R::slipstreamGatherMod,
                                  R::turboEffectMod,
                                  R::turboComsumpionMod,
                                  R::turboDownforceMod,
                                  R::collisionDamageMod,
                                  R::componentWearMod,
                                  R::wetWearInDryMod,
                                  R::dryGripInWetMod,
                                  R::reserveTankSize,
                                  R::autoQuickStart,
                                  R::offTrackHandling,
                                  R::impairmentReduction,
                                  float(R::arcadePhysics),
                                  R::fuellingRateMod,
                                  R::repairTimeMod,
                                  R::tyreChangeMod,
                                  R::pitWheelRateMod,
                                  float(R::warmTyres),
                                  float(R::autoTyres),
                                  float(R::autoFuel),
                                  float(R::infiniteRewinds),
                                  float(R::pitGivesRewind),
                                  float(R::lapGivesRewind),
                                  R::respawnVelocity,
                                  R::shadyShield,
                                  R::shadyConnections,
                                  R::spinDoctor,
                                  R::charmOffensive,
                                  R::notoriety,
                                  float(R::gridPosBoost),
                                  float(R::restartGPs),
                                  R::engineerHappiness,
                                  R::commercialHappiness,
                                  R::pitCrewHappiness,
                                  float(std::ranges::count(R::sponsorsActive, true))};
    };
    Slot({});
    const std::vector<float> none = all();
    for (const Ref<Perks::Perk>& perk : PerkRegistry::inst->allPerks) {
        PerkRegistry::ApplyDefaultPerks(5, false);
        const std::vector<float> before = all();
        perk->Apply(true);
        EXPECT_NE(all(), before) << perk->Owner().GetName().Text();
    }
    Slot({});
    EXPECT_EQ(all(), none);
}

TEST_F(PerksTest, HappyStaffDoMoreAndInjuredNothing) {
    StaffCharacter& engineer = *career.Cast().hiredEngineer;
    engineer.happiness = 0.99f;
    Slot({"EngineerWear"});
    EXPECT_FLOAT_EQ(PerkRegistry::componentWearMod, 0.75f);
    engineer.happiness = 1;
    PerkRegistry::ApplyCareerPerks();
    EXPECT_FLOAT_EQ(PerkRegistry::componentWearMod, 0.6f);
    Slot({"EngineerWear", "EngineerWear"});
    EXPECT_FLOAT_EQ(PerkRegistry::componentWearMod, 0.36f);
    engineer.injured = 1;
    PerkRegistry::ApplyCareerPerks();
    EXPECT_EQ(PerkRegistry::componentWearMod, 1);
    EXPECT_EQ(TWK::EngineerPerksActive, "2"); // they are there, all the same

    // Without a pit crew a stop takes ages, whatever was planned.
    career.Cast().hiredPitCrew->injured = 1;
    Slot({"PitCrewTyres"});
    EXPECT_EQ(PerkRegistry::tyreChangeMod, 3);
    EXPECT_EQ(PerkRegistry::fuellingRateMod, 0.5f);
}

TEST_F(PerksTest, ComeBackFromTheSave) {
    Slot({"EngineerGather", "EngineerWear"});
    career.Tier().activePerks[1] = {};
    career.Tier().activePerks[2] = Get("EngineerWear");
    Get("EngineerWear").onCooldown = 2;
    CareerData::Save("DEFAULT");
    Get("EngineerWear").onCooldown = 0;
    Get("EngineerGather").owned = false;
    career.Tier().activePerks = {};
    CareerData::Load();
    EXPECT_TRUE(Get("EngineerGather").owned);
    EXPECT_EQ(Get("EngineerWear").onCooldown, 2);
    EXPECT_EQ(career.Tier().activePerks[0], Ref<Perks::Perk>(Get("EngineerGather")));
    EXPECT_FALSE(career.Tier().activePerks[1]);
    EXPECT_EQ(career.Tier().activePerks[2], Ref<Perks::Perk>(Get("EngineerWear")));
}

TEST_F(PerksTest, AreWonInTheirOrderAndLeague) {
    Perks::Perk &first = Get("EngineerArmour1"), &second = Get("EngineerArmour2");
    first.owned = second.owned = false;
    EXPECT_TRUE(first.Awardable(false));
    EXPECT_FALSE(second.Awardable(false));
    first.owned = true;
    EXPECT_FALSE(second.Awardable(false)); // not in the lowest league
    Career::GoToLeague(3);
    EXPECT_TRUE(second.Awardable(false));
    career.Tier().activePerks[0] = first;
    second.owned = true;
    PerkRegistry::CheckForUpgradedPerks();
    EXPECT_EQ(career.Tier().activePerks[0], Ref<Perks::Perk>(second));
    career.Cast().StaffQuit(career.Cast().hiredEngineer);
    EXPECT_FALSE(Get("EngineerWear").Awardable(false));
    EXPECT_TRUE(Get("EngineerWear").Awardable(true));
}

TEST_F(PerksTest, SponsorsTakeThePlacesOfThoseWhoHaveGone) {
    career.Tier().sponsorA = 5;
    career.Tier().sponsorB = -1;
    Slot({"F5NORTHLINE", "F5VOLTA NINE"});
    EXPECT_EQ(career.Tier().sponsorA, 0);
    EXPECT_EQ(career.Tier().sponsorB, -1);
    Get("F5VOLTA NINE").OnSlotted();
    EXPECT_EQ(career.Tier().sponsorB, 1);
    EXPECT_EQ(TWK::PromptVisitSponsors, 1);
}
} // namespace
