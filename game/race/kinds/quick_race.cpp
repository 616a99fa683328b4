#include "game/race/kinds/quick_race.h"
#include "game/car/vehicle.h"
#include "game/career/perk_registry.h"
#include "game/core/flow/pump.h"
#include "game/race/racing_context.h"
#include "game/tweaks/race.h"

void RaceType_QuickRace::ConfigTraits(TeamTraits& traits, int gridPos) {
    traits.Config_ByDifficulty(TWK::QR_Diff, gridPos);
}

Routine RaceType_QuickRace::AutoRace() {
    co_await TrackIsReady();
    Perks::PerkRegistry::ApplyChampionshipPerks();
    DefaultTWKSettings();
    RacingContextManager::inst->ConfigureActiveRacingContexts();
    RacingContextManager::inst->DisableHUDCameras();
    ConfigureForLeague();
    constexpr int OwnCar = 9; // of the league's teams
    const int car = Player().teamData ? Player().teamData->teamIndex : OwnCar;
    // Whose car the player takes stays at home, and so does the player's own.
    const int last = car == OwnCar ? 9 : 8;
    vehiclesInGridOrder.fill({});
    vehiclesInGridOrder[static_cast<std::size_t>(last)] =
        SetupPlayer(Player(), PlaceOf("Grid" + std::to_string(last + 1)), false);
    Player().vehicle->fuelTank->contents = WithoutStops;
    SetupRivals(0, car - 1, 1);
    SetupRivals(car + 1, OwnCar - 1, car + 1);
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
    FlowPump::Message("EndRaceQuickRace");
}
