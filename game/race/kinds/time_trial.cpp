#include "game/race/kinds/time_trial.h"
#include "game/car/vehicle.h"
#include "game/career/cast_list.h"
#include "game/career/race_data.h"
#include "game/career/race_outcome.h"
#include "game/core/text/figures.h"
#include "game/core/text/loc.h"
#include "game/core/tools/search.h"
#include "game/events/events.h"
#include "game/events/goal_selection.h"
#include "game/presentation/in_race_feedback.h"
#include "game/race/event_timer.h"
#include "game/race/kinds/ending.h"
#include "game/race/race_scene.h"
#include "game/race/racing_context.h"
#include "game/tweaks/career.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/race.h"
#include "game/tweaks/story.h"

namespace {
constexpr Ending FastWithout{"TTUpperWindowNoRewind", 3, "NOREWINDS", false, "[TT_COMPLETE_NORW]"},
    FastWithRewinds{"TTUpperWindowRewind", 2, "EXPERTTIME", true, "[TT_COMPLETE]"},
    Slow{"TTLowerWindow", 0, "AMATEURTIME", true, "[TT_COMPLETE]"},
    TooLate{"", 0, "FAILED", true, "[TT_OUT_OF_TIME]", 0, "TTLowerWindow"};
} // namespace

void RaceType_TimeTrial::Describe(Type<RaceType_TimeTrial>& type) {
    type.base<RaceType_AgainstClock>().field("startingTime", &RaceType_TimeTrial::startingTime);
    type.field("secondPriceSecs", &RaceType_TimeTrial::secondPriceSecs);
    type.field("forceVarnel", &RaceType_TimeTrial::forceVarnel);
}

void RaceType_TimeTrial::OnCreated() {
    inst = this;
    FindClock("TimeTrial", "TIMETRIAL TIMER");
    if (display) {
        targets = display->Find("Targets");
        msgGoal = MyExtensions::GetComponentInChild<Text>(*display, "Text_Target");
    }
    RaceType_Base::OnCreated();
}

// Both tests are strict: who reaches a target to the hundredth has reached it.
int RaceType_TimeTrial::GetPricePos() const {
    return TWK::EventTime > SlowTime() ? 3 : TWK::EventTime > startingTime ? 2 : 1;
}

void RaceType_TimeTrial::SetTargets() {
    const auto event = WorldEvent::Current().As<WorldEvent_TimeTrial>();
    if (event && event->OverrideFastTime() > 0) {
        startingTime = event->OverrideFastTime();
        secondPriceSecs = event->OverrideFastTime() - event->OverrideSlowTime();
    }
    TWK::ResultTargetTime = MyExtensions::MinutesSecondsHundredths(startingTime);
    TWK::TTReward1 = 1000;
    TWK::TTReward2 = 500;
    TWK::TTReward3 = 250;
    TWK::TTTime1 = EventTimer::AsStringMinSec(startingTime) + ".00";
    TWK::TTTime2 = EventTimer::AsStringMinSec(SlowTime()) + ".00";
}

Routine RaceType_TimeTrial::AutoRace() {
    co_await Prepare(false);
    SetTargets();
    Vehicle& car = SetupPlayerRolling();
    const Ref<Vehicle> nemesis = SpawnNemesis(car);
    co_await Introduce();
    BeginCountdown(false);
    constexpr float Rolling = 20; // units a second
    if (nemesis)
        nemesis->rigid->SetVelocity(nemesis->rigid->GetPose().Forward() * Rolling);
    RollOff();
    StartRoutine(CrossStartLine(nemesis));
    Switch(true);
}

Routine RaceType_TimeTrial::CrossStartLine(Ref<Vehicle> nemesis) {
    co_await CrossedTheLine();
    EnableRewind();
    ShowClock();
    if (targets)
        targets->Switch(true);
    if (!nemesis || !Player().feedback || !nemesis->control->team->driver)
        co_return;
    const std::string text =
        MyExtensions::WithParams("[PITMESSAGE_INTRUDER]", nemesis->control->team->driver->lastName);
    Player().feedback->QueuePitMessage(text, InRaceFeedback::PitMessageFuel);
}

// ---- the uninvited ----

// In the second lowest league, until one such race has been driven to its end.
Ref<TeamData> RaceType_TimeTrial::ChooseNemesis() const {
    const auto event = WorldEvent::Current();
    if (!event || event->tier != 4 || TWK::DoneGatecrashPrank == 2)
        return {};
    if (const Ref<TeamData> angry = CastList::GetRandomNemesisFromTier())
        return Owner().InWorld().random.Whole(0, 100) < 71 ? angry : Ref<TeamData>();
    return forceVarnel && TWK::RaceData ? TWK::RaceData->teamsInRace[6] : Ref<TeamData>();
}

Ref<Vehicle> RaceType_TimeTrial::SpawnNemesis(Vehicle& player) {
    const Ref<TeamData> team = ChooseNemesis();
    if (!team)
        return {};
    TWK::DoneGatecrashPrank = 1;
    SetupRivals(team->teamIndex, team->teamIndex, 1);
    const Ref<Vehicle> car = vehiclesInGridOrder[0];
    if (!car)
        return {};
    team->traits.Config_ByProgression(1);
    team->traits.CalcLaunchBoosts(1, 0.5f);
    car->control->blockTarget = player;
    PlaceCar(*car, PlaceOf("Nemesis"));
    return car;
}

// ---- the clock ----

void RaceType_TimeTrial::ShowTargets() {
    const int window = GetPricePos();
    if (!msgGoal || std::exchange(shownWindow, window) == window)
        return;
    msgGoal->Set(window == 1   ? MyExtensions::Loc("[TT_TARGET]") + " " + TWK::TTTime1
                 : window == 2 ? MyExtensions::Loc("[TT_TARGET]") + " " + TWK::TTTime2
                               : MyExtensions::Loc("[TT_OUT_OF_TIME]"));
}

void RaceType_TimeTrial::CheckRules() {
    if (TWK::RaceState != "Racing")
        return;
    if (FinishedRace(*Player().vehicle))
        return EventEndRace();
    ShowTargets();
    const float targets[] = {startingTime, SlowTime(), std::numeric_limits<float>::max()};
    if (eventTimer)
        eventTimer->showUrgent = TWK::EventTime >= targets[GetPricePos() - 1] - redTimerLimitSec;
}

void RaceType_TimeTrial::EventEndRace() {
    if (TWK::DoneGatecrashPrank == 1)
        TWK::DoneGatecrashPrank = 2;
    RaceRecord& record = *Player().vehicle->raceRecord;
    TWK::EventTime = record.totalLapsTime(); // the clock on the screen only knows frames
    TWK::ResultTotalTime = MyExtensions::MinutesSecondsHundredths(record.totalLapsTime());
    record.relevantMargin = record.totalLapsTime();
    record.eligibleForPB = RaceRecord::PersonalBestCriteria::SmallerIsBetter;
    const int window = GetPricePos();
    if (const Ref<GoalSelection> goals = CONT::Goals; goals && window == 1) {
        CountGoal(&GoalSelection::IncBeatTimeTrial, &GoalSelection::IncBeatTimeTrial_NB);
        if (TWK::EventTime < startingTime - static_cast<float>(goals->specBeatTTBy))
            goals->IncBeatTTBy();
        CountCleanWin();
    }
    if (eventTimer)
        eventTimer->StopUrgentSound();
    const Ending& ending = window == 3                     ? TooLate
                           : window == 2                   ? Slow
                           : RaceOutcome::HasUsedRewinds() ? FastWithRewinds
                                                           : FastWithout;
    Apply(ending, "TT");
    StartRoutine(FinishEvent("EndRaceTimeTrial", "[TT_TITLE]", ending.body, ending.mark));
}
