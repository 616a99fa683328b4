#include "game/presentation/hud/race_display.h"
#include "game/car/vehicle.h"
#include "game/core/data/tweaks.h"
#include "game/core/text/figures.h"
#include "game/core/text/locale.h"
#include "game/presentation/hud/lap_time.h"
#include "game/race/racing_context.h"
#include "game/tweaks/settings.h"

void RaceDisplay::Describe(Type<RaceDisplay>& type) {
    type.field("racingContext", &RaceDisplay::racingContext).field("times", &RaceDisplay::times);
    type.field("now", &RaceDisplay::now).field("best", &RaceDisplay::best).field("last", &RaceDisplay::last);
    type.field("running", &RaceDisplay::running).field("laps", &RaceDisplay::laps);
    type.field("pits", &RaceDisplay::pits);
}

// It stands above all that shows texts, so the language is there before them.
void RaceDisplay::OnCreated() {
    if (Locale::inst && !Locale::Loaded()) { // a race that was started on its own, before anything was read
        if (Tweaks::inst)
            Tweaks::inst->LoadGlobals();
        Locale::ChangeLocale(TWK::Language);
    }
    if (Locale::Loaded())
        Locale::LocaliseObject(Owner());
}

void RaceDisplay::OnFrame() {
    if (!racingContext || !racingContext->vehicle)
        return;
    const Vehicle& car = *racingContext->vehicle;
    if (now && times)
        now->text = times->Now();
    if (now && running)
        running->Switch(!now->text.empty() && car.raceRecord->time > 0); // not behind the lights
    if (pits)
        pits->Switch(racingContext->shouldPit && car.control->pitStage == CarControl::PitStage::None);
    const float lap = car.trackCounter->lastLapTime;
    if (laps)
        laps->Switch(lap > 0);
    if (lap > 0 && std::exchange(shownLap, lap) != lap) {
        if (last)
            last->text = MyExtensions::MinutesSecondsHundredths(lap);
        if (best)
            best->text = MyExtensions::MinutesSecondsHundredths(car.trackCounter->bestLapTime);
    }
}
