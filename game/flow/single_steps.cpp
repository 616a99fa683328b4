#include "game/flow/single_steps.h"
#include "engine/canvas/text.h"
#include "engine/scene/search.h"
#include "game/career/cast_list.h"
#include "game/career/goals.h"
#include "game/career/race_data.h"
#include "game/core/data/career.h"
#include "game/core/text/figures.h"
#include "game/core/text/loc.h"
#include "game/flow/enter.h"
#include "game/flow/race_events.h"
#include "game/tweaks/career.h"
#include "game/tweaks/garage.h"

FlowStep F_PostRaceWaitForTweets::Pump() {
    return EnterFlow::ReturnToUIAfterCompletingRace();
}

F_CaughtRaceFixing::F_CaughtRaceFixing()
    : F_Screen(nullptr, "Dialog_CaughtMatchFixing", Header::Works, Shown::OverTheLast) {
    constexpr float Angry = -2;
    constexpr int Most = 10;
    const CastList& cast = *CastList::inst;
    for (const Ref<StaffCharacter> member :
         {Ref<StaffCharacter>(cast.hiredEngineer), Ref<StaffCharacter>(cast.hiredCommercial),
          Ref<StaffCharacter>(cast.hiredPitCrew)})
        if (member && member->id > 0)
            member->happiness = std::min(member->happiness, Angry);
    TWK::NewsExpression = "Angry";
    int& points = TWK::RaceData->PlayerTeam()->championshipPoints;
    const int lost = std::min(points, Most);
    points -= lost;
    if (const Ref<Object> words = screen ? screen->Find("Words") : nullptr)
        words->Get<Text>()->Set(
            MyExtensions::Loc(MyExtensions::WithParams("[NEWS_CAUGHT_RACEFIXING]", std::to_string(lost))));
    CareerData::Save("DEFAULT");
}

FlowStep F_CaughtRaceFixing::Leave() {
    Goals::ClearGoals();
    return Step<F_RaceEventsScreen>(nullptr, false);
}
