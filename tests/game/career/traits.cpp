// How strong a rival is made, by difficulty and by its place on the grid.
#include "game/career/team_traits.h"
#include "tests/game/career/career.h"

namespace {
TEST(Traits, DifficultyAndGridPlaceMakeTheProfile) {
    Career career;
    struct Case {
        const char* name;
        int place;
        DrivingProfile profile;
        float dropOff;
    };
    for (const Case& c : {Case{"[MEDIUM]", 5, {0.78f, 0.805f, 0.78f, 1.275f}, 3.5f},
                          {"[TRIVIAL]", 10, {0.6f, 0.7f, 0.55f, 1.55f}, 1},
                          {"[INSANE]", 3, {1, 1, 1, 1}, 4.75f},
                          {"no such thing", 1, {0, 0, 0, 0}, 6}}) {
        TeamTraits traits;
        traits.Config_ByDifficulty(c.name, c.place);
        const DrivingProfile& now = traits.profileThisRace;
        EXPECT_FLOAT_EQ(now.acceleration, c.profile.acceleration) << c.name;
        EXPECT_FLOAT_EQ(now.cornering, c.profile.cornering) << c.name;
        EXPECT_FLOAT_EQ(traits.dropOffAfter, c.dropOff) << c.name;
    }
}

TEST(Traits, BoostsFadeTowardsPole) {
    EXPECT_FLOAT_EQ(TeamTraits::Taper(0.1f, 1), 0);
    EXPECT_FLOAT_EQ(TeamTraits::Taper(0.1f, 9), 0.1f);
    EXPECT_FLOAT_EQ(TeamTraits::Taper(-0.1f, 5), -0.075f);
}
} // namespace
