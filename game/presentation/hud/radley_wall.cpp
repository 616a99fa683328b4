#include "game/presentation/hud/radley_wall.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "game/car/vehicle.h"
#include "game/core/text/loc.h"
#include "game/events/world_event.h"
#include "game/presentation/in_race_feedback.h"
#include "game/race/position_tracker.h"
#include "game/race/racing_context.h"
#include "game/tweaks/race.h"

namespace {
bool Pitting(const Vehicle& car) {
    return car.control->pitStage != CarControl::PitStage::None;
}

// In the box that the texts speak of; nobody without a team.
bool BoxRival(const Vehicle& car) {
    const Ref<TeamData> team = car.control->team;
    if (!team || !team->driver)
        return false;
    Context::Box("Rival", team->driver.Get());
    return true;
}
} // namespace

void RadleyWall::Describe(Type<RadleyWall>& type) {
    type.order(60); // after the places of the cars
    type.link("racingContext", &RadleyWall::racingContext, Link::Here);
}

void RadleyWall::OnFrame() {
    if (!racingContext || !racingContext->vehicle || !racingContext->feedback || TWK::RaceState != "Racing" ||
        !PositionTracker::inst)
        return;
    if (const int laps = racingContext->vehicle->raceRecord->lapCount; laps > knownPlayerLap) {
        knownPlayerLap = laps;
        NewLapComment();
    }
    WatchLeader();
}

void RadleyWall::NewLapComment() {
    const auto event = WorldEvent::Current();
    const int laps = racingContext->vehicle->raceRecord->lapCount;
    if (!event || racingContext->vehicle->raceRecord->finishedRace)
        return;
    JudgeLap(laps);
    if (event->raceType != "Checkpoint" && laps > 0 && !Pitting(*racingContext->vehicle))
        TellGap();
}

void RadleyWall::JudgeLap(int laps) {
    const TrackDistanceCounter& counter = *racingContext->vehicle->trackCounter;
    if (laps < 2)
        return;
    if (laps == WorldEvent::Current()->laps - 1)
        racingContext->feedback->QueuePitMessage("[PM_FINAL_LAP]");
    else if (counter.lastLapTime == counter.bestLapTime)
        racingContext->feedback->QueuePitMessage("[BEST_LAP_YET]");
}

// Among friends only they count, and the one ahead hears of it, too.
void RadleyWall::TellGap() {
    constexpr float WorthIt = 0.5f; // seconds
    const Vehicle& own = *racingContext->vehicle;
    const List<Ref<Vehicle>>& order = PositionTracker::inst->carsInRaceOrder;
    const bool friends = WorldEvent::Current()->raceType == "Multiplayer";
    int place = own.racePosition - 2;
    while (friends && place >= 0 && !order[static_cast<std::size_t>(place)]->racingContext)
        --place;
    if (place < 0 || place >= static_cast<int>(order.size()))
        return;
    const Ref<Vehicle> ahead = order[static_cast<std::size_t>(place)];
    if (!ahead || Pitting(*ahead))
        return;
    const float gap = own.raceRecord->time - ahead->trackCounter->lapBeganTime;
    if (!(gap > WorthIt))
        return;
    const std::string seconds = FixedText(gap, 2);
    if (!friends) {
        if (BoxRival(*ahead))
            racingContext->feedback->QueuePitMessage(
                MyExtensions::WithParams("[RIVAL_AHEAD_BY]", "P" + std::to_string(place + 1), seconds),
                InRaceFeedback::PitMessageInfo, ahead);
        return;
    }
    RacingContext& other = *ahead->racingContext;
    Context::Box("MPlayer", &other);
    racingContext->feedback->QueuePitMessage(MyExtensions::WithParams("[MP_PLAYER_AHEAD_BY]", seconds),
                                             InRaceFeedback::PitMessageInfo, ahead);
    Context::Box("MPlayer", racingContext.Get());
    if (other.feedback)
        other.feedback->QueuePitMessage(MyExtensions::WithParams("[MP_PLAYER_BEHIND_BY]", seconds),
                                        InRaceFeedback::PitMessageInfo, racingContext->vehicle);
}

// Every second lap at most.
void RadleyWall::WatchLeader() {
    const auto event = WorldEvent::Current();
    const List<Ref<Vehicle>>& order = PositionTracker::inst->carsInRaceOrder;
    if (!event || event->raceType == "Multiplayer" || racingContext->vehicle->racePosition < 2 ||
        order.empty() || !order[0])
        return;
    const Ref<Vehicle> leader = order[0];
    const int laps = leader->raceRecord->lapCount;
    if (leader->control->pitStage != CarControl::PitStage::Approach || shownLeaderPittingMessage + 1 >= laps)
        return;
    shownLeaderPittingMessage = laps;
    if (BoxRival(*leader))
        racingContext->feedback->QueuePitMessage("[LEADER_PITTING]", InRaceFeedback::PitMessageInfo, leader);
}
