#include "game/race/kinds/quick_race.h"
#include "game/car/vehicle.h"
#include "game/core/flow/pump.h"
#include "game/race/racing_context.h"
#include "game/tweaks/race.h"

void RaceType_QuickRace::ConfigTraits(TeamTraits& traits, int gridPos) {
    traits.Config_ByDifficulty(TWK::QR_Diff, gridPos);
}

Routine RaceType_QuickRace::AutoRace() {
    co_await TrackIsReady();
    DefaultTWKSettings();
    RacingContextManager::inst->ConfigureActiveRacingContexts();
    RacingContextManager::inst->DisableHUDCameras();
    ConfigureForLeague();
    vehiclesInGridOrder[9] = SetupPlayer(Player(), PlaceOf("Grid10"), false);
    const int own = Player().teamData->teamIndex; // the others close the gap
    SetupRivals(0, own - 1, 1);
    SetupRivals(own + 1, 9, own + 1);
    SetGridContexts();
    co_await Introduce();
    TWK::CameraState = "Grid";
    co_await ShowGrid();
    StartWithLights();
}

void RaceType_QuickRace::CheckRules() {
    if (FinishedRace(*Player().vehicle) || EndsAlone())
        StartRoutine(Finish());
}

Routine RaceType_QuickRace::Finish() {
    BringHome();
    RecordRacePositions();
    NoGoal();
    const int place = Player().vehicle->raceRecord->position;
    co_await ShowResult("[EVENT_QUICK]",
                        place == 1   ? "[EVENT_END_VICTORY]"
                        : place <= 3 ? "[EVENT_END_PODIUM]"
                                     : "[NO_PODIUM]",
                        place);
    FlowPump::Message("QuitRace");
}
