#include "game/screens/types.h"
#include "game/screens/championship_podium.h"
#include "game/screens/feedback.h"
#include "game/screens/finance.h"
#include "game/screens/first_hints.h"
#include "game/screens/goals_view.h"
#include "game/screens/league_view.h"
#include "game/screens/perk_offer.h"
#include "game/screens/pre_race_car.h"
#include "game/screens/profile_customiser.h"
#include "game/screens/quick_race.h"
#include "game/screens/race_events.h"
#include "game/screens/results.h"
#include "game/screens/schedule.h"
#include "game/screens/season_table.h"
#include "game/screens/statistics.h"
#include "game/screens/trophy_table.h"

void AddCareerScreenTypes(Types& types) {
    types.add<SceneScreen, RewardsRow, RaceEventsListCard, RaceEventsList>();
    types.add<GlobeLocation, GlobeControl, GlobeColouriser, UIMinimapHelper, ScreenRaceEvents>();
    types.add<FtueHintVisible, RaceEventFtueController, ScreenModeSelect>();
    types.add<Screen_ResultsInRace, Screen_SeasonLeaderboard, Screen_ChampionshipPodium>();
    types.add<BuxUpdater, TrophyUpdater, ItemFly, Screen_Finance, Screen_TrophyTable>();
    types.add<Screen_AllTrophiesDilemma, GoalsView, GoalNews, Feedback>();
    types.add<RaceCard, RaceScheduleVisualiser, QuickRaceConfig>();
    types.add<LeagueRow, Screen_LeagueView, Screen_ResultsView, Screen_PreRaceCar>();
    types.add<StatsDisplay, PersonalBestScreen, ProfileCustomiser, PlayerLooks>();
}
