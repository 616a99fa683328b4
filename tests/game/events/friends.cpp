// Series of races for friends on one machine.
#include "game/events/multiplayer_event.h"
#include "game/tweaks/settings.h"
#include "tests/game/career/career.h"

namespace {
struct Friends : Career {
    WorldEvent_Multiplayer& event = world.Kept().AddChild(Name("Friends")).Add<WorldEvent_Multiplayer>();

    Friends() {
        CONT::Championship = nullptr;
        event.playerTeamData[0] = Grid().teamsInRace[3];
        event.playerTeamData[2] = Guest();
        event.CreatePlayerDriverMapping();
    }
    Ref<TeamData> Guest() { return RaceDataLibrary::inst->tiers[0]->teamsInRace[0]; }
};

TEST(Friends, PlayersStandLastAndNobodyMeetsHisOwnTeam) {
    Friends friends;
    const auto home = friends.Grid().teamsInRace;
    friends.event.ChooseAIDrivers();
    EXPECT_EQ(friends.event.humanDriverCount, 2);
    std::vector<TeamData*> expected;
    for (const std::size_t i : {0, 1, 2, 4, 5, 6, 7, 8})
        expected.push_back(home[i].Get());
    expected.push_back(friends.event.playerTeamData[2].Get());
    expected.push_back(friends.event.playerTeamData[0].Get());
    for (std::size_t i = 0; i < 10; ++i)
        EXPECT_EQ(friends.event.raceData->teamsInRace[i].Get(), expected[i]) << i;
}

TEST(Friends, AnotherLeagueLendsWhoIsMissing) {
    Friends friends;
    friends.event.playerTeamData[2] = friends.Grid().teamsInRace[8];
    friends.event.ChooseAIDrivers();
    EXPECT_EQ(friends.event.raceData->teamsInRace[6]->tierIndex, 4);
    EXPECT_EQ(friends.event.raceData->teamsInRace[7]->tierIndex, 3);
}

TEST(Friends, EveryoneGetsAColourOfHisOwn) {
    Friends friends;
    WorldEvent_Multiplayer& event = friends.event;
    const Colour red(1, 0, 0), orange(1, 0.5f, 0), blue(0, 0, 1);
    event.playerColourOptions = {blue, orange, red};
    for (const std::size_t player : {0, 2})
        event.playerTeamData[player]->teamCol1 = event.playerTeamData[player]->teamCol2 = red;
    event.ComputePlayerColours();
    EXPECT_EQ(event.driverColours[0], red);
    EXPECT_EQ(event.driverColours[2], orange);
}

TEST(Friends, AtEqualPointsTheLastRaceDecides) {
    Friends friends;
    WorldEvent_Multiplayer& event = friends.event;
    event.cumulativePoints = {0, 0, 0, 0, 0, 0, 0, 6, 10, 10};
    event.lastPlaces = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10};
    EXPECT_EQ(event.HumanDriversSortedByPoints(), (List<int>{65536 + 10, 10}));
    EXPECT_EQ(event.TeamIndicesSortedByPoints().front() / 65536, 8);
}

TEST(Friends, WhoRacedBestIsTheChampion) {
    Friends friends;
    friends.event.driverTLA = {"ADA", "", "BEN", ""};
    friends.event.cumulativePoints = {99, 0, 0, 0, 0, 0, 0, 0, 20, 10};
    friends.event.Crown();
    EXPECT_EQ(std::string(TWK::ChampTLA), "BEN");
    friends.event.SaveRace();
    TWK::ChampTLA = "";
    Tweaks::inst->LoadGlobals();
    EXPECT_EQ(std::string(TWK::ChampTLA), "BEN") << "also when the game is closed on the results";
}

TEST(Friends, PointsStayWithWhoHasWonThem) {
    Friends friends;
    WorldEvent_Multiplayer& event = friends.event;
    const Ref<TeamData> own = event.playerTeamData[0], guest = event.playerTeamData[2];
    const auto sit = [&](const Ref<TeamData>& first, const Ref<TeamData>& third) {
        event.playerTeamData[0] = first;
        event.playerTeamData[2] = third;
        event.CreatePlayerDriverMapping();
        event.ChooseAIDrivers();
    };
    sit(own, guest);
    event.cumulativePoints = {0, 1, 2, 3, 4, 5, 6, 7, 8, 10};
    event.championshipProgress = 1;
    event.SaveChampProgress();
    sit(own, {});
    EXPECT_EQ(event.cumulativePoints, (std::array{0, 1, 2, 3, 4, 5, 6, 7, 0, 10})) << "a new rival has none";
    event.LoadChampProgress(); // as whenever the standings are opened
    sit({}, guest);
    EXPECT_EQ(event.cumulativePoints[9], 8) << "he sits elsewhere now";
    sit(guest, own);
    EXPECT_EQ(event.cumulativePoints[9], 10) << "in another car";
    EXPECT_EQ(event.cumulativePoints[8], 8);
}

TEST(Friends, ASeriesGoesOnAnotherDay) {
    Friends friends;
    WorldEvent_Multiplayer& event = friends.event;
    event.cumulativePoints = {1, 2, 3, 4, 5, 6, 7, 8, 20, 10};
    event.championshipProgress = 2;
    event.engineWear[1] = 30.5f;
    event.pitting = 0;
    EXPECT_EQ(event.HumanDriversSortedByPoints(), (List<int>{65536 + 20, 10}));
    EXPECT_EQ(event.TeamIndicesSortedByPoints().back(), 1);
    event.SaveChampProgress();
    event.ResetChampionship();
    event.pitting = event.fuelUse = 1;
    event.LoadChampProgress();
    EXPECT_EQ(event.championshipProgress, 2);
    EXPECT_EQ(event.cumulativePoints[8], 20);
    EXPECT_EQ(event.engineWear[1], 30.5f);
    EXPECT_EQ(event.fuelUse, 0) << "without pits nothing is used up";
}
} // namespace
