#include "game/race/kinds/demonstration.h"
#include "engine/routine/waits.h"
#include "engine/scene/world.h"
#include "game/car/vehicle.h"
#include "game/career/perk_registry.h"
#include "game/core/flow/ready.h"
#include "game/race/racing_context.h"
#include "game/tweaks/race.h"

void RaceType_Demonstration::Describe(Type<RaceType_Demonstration>& type) {
    type.base<RaceType_Base>().field("countdown", &RaceType_Demonstration::countdown);
    type.field("difficulty", &RaceType_Demonstration::difficulty);
    type.field("watched", &RaceType_Demonstration::watched).field("cars", &RaceType_Demonstration::cars);
}

List<Ref<Vehicle>> RaceType_Demonstration::Cars() const {
    List<Ref<Vehicle>> all;
    for (const Ref<Vehicle>& car : vehiclesInGridOrder)
        if (car)
            all.push_back(car);
    return all;
}

void RaceType_Demonstration::ConfigTraits(TeamTraits& traits, int gridPos) {
    traits.Config_ByDifficulty(difficulty, gridPos);
}

Routine RaceType_Demonstration::AutoRace() {
    co_await TrackIsReady();
    Perks::PerkRegistry::slipstreamRangeMod = 1; // whoever raced before may have had none
    vehiclesInGridOrder.fill({});
    const auto contexts = RacingContextManager::inst;
    if (alone) {
        contexts->ConfigureActiveRacingContexts();
        vehiclesInGridOrder[0] = SetupPlayer(Player(), PlaceOf("Grid1"), true);
    } else {
        SetupRivals(0, cars - 1, 1);
    }
    if (watched >= 0 && contexts)
        contexts->SinglePlayer()->vehicle = vehiclesInGridOrder.at(static_cast<std::size_t>(watched));
    ReadySteady::Go("R_CanRev");
    ReadySteady::Go("R_ActivateFollowCam");
    TWK::CameraState = "Race";
    co_await Seconds(countdown);
    ReadySteady::Go("R_CanDrive");
    TWK::RaceState = "Racing";
}
