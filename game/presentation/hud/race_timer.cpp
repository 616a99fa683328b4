#include "game/presentation/hud/race_timer.h"
#include "engine/animation/animator.h"
#include "engine/base/number.h"
#include "game/car/environment.h"
#include "game/car/vehicle.h"
#include "game/events/world_event.h"
#include "game/race/racing_context.h"
#include "game/tweaks/race.h"

namespace {
int Laps() {
    const auto event = WorldEvent::Current();
    return event ? event->laps : 0;
}
} // namespace

void RaceTimer::Describe(Type<RaceTimer>& type) {
    type.field("racingContext", &RaceTimer::racingContext);
    type.field("lapDisplay", &RaceTimer::lapDisplay).field("subLapDisplay", &RaceTimer::subLapDisplay);
    type.field("lapPanel", &RaceTimer::lapPanel).field("newLapAnim", &RaceTimer::newLapAnim);
}

void RaceTimer::SetActiveLapPannel(bool active) {
    if (lapPanel)
        lapPanel->Switch(active && Laps() != 0);
}

void RaceTimer::Reset() {
    SetActiveLapPannel(true);
    lapcounter = -1;
    refTime = 0;
    if (lapDisplay)
        lapDisplay->text = "0";
    if (subLapDisplay)
        subLapDisplay->text = std::to_string(Laps());
}

void RaceTimer::OnCreated() {
    Reset();
    TWK::LapFraction = 0;
}

void RaceTimer::OnStep() {
    if (lapcounter >= 0 && lapcounter < Laps())
        refTime += static_cast<float>(Clock::Step);
}

void RaceTimer::OnFrame() {
    const auto environment = MRC::Environment::inst;
    if (!racingContext || !racingContext->vehicle || !environment || environment->trackLength <= 0)
        return;
    const float driven =
        racingContext->vehicle->trackCounter->racePosition.y / static_cast<float>(environment->trackLength);
    TWK::LapFraction = std::max(float(TWK::LapFraction), driven);
    if (driven <= 0)
        return SetActiveLapPannel(false);
    lapcounter = std::max(Truncated(driven), lapcounter);
    const int shown = std::min(Laps(), lapcounter + 1);
    SetActiveLapPannel(lapcounter < Laps());
    if (shown == displayedLap)
        return;
    if (lapDisplay)
        lapDisplay->text = std::to_string(shown);
    if (displayedLap < shown && newLapAnim)
        newLapAnim->Trigger("NewLap");
    displayedLap = shown;
}

// Past the finish: a race that is over needs no counter.
void RaceTimer::OnTriggerEnter(Collider&, Collider&) {
    const auto event = WorldEvent::Current();
    const bool finished = lapcounter == Laps();
    if (finished || !event || !event->IsPractice())
        SetActiveLapPannel(!finished);
}

void RaceTimer::Store(Floats& buffer, std::size_t& offset) {
    buffer[offset++] = static_cast<float>(lapcounter);
    buffer[offset++] = refTime;
}

void RaceTimer::Retrieve(const Floats& buffer, std::size_t& offset) {
    lapcounter = Truncated(buffer[offset++]);
    refTime = buffer[offset++];
}
