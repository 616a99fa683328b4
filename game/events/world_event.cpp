#include "game/events/world_event.h"
#include "game/core/flow/ready.h"
#include "game/tweaks/twk.h"

void WorldEvent::MakeCurrent() {
    current = this;
    TWK::PermanentMaxAggression = permanentMaxAggression;
    TWK::FuelConsumptionEnabled = fuelConsumption;
    TWK::BlockDurationEnabled = blockDuration;
    TWK::TyreWearEnabled = tyreWear;
    TWK::PittingEnabled = pitting;
    ReadySteady::Go("S_WorldEvent");
}

void WorldEvent::Describe(Type<WorldEvent>& type) {
    type.field("raceType", &WorldEvent::raceType).field("trackName", &WorldEvent::trackName);
    type.field("tier", &WorldEvent::tier).field("laps", &WorldEvent::laps);
    type.field("enableDamage", &WorldEvent::enableDamage);
    type.field("fuelConsumption", &WorldEvent::fuelConsumption).field("tyreWear", &WorldEvent::tyreWear);
    type.field("pitting", &WorldEvent::pitting).field("blockDuration", &WorldEvent::blockDuration);
    type.field("permanentMaxAggression", &WorldEvent::permanentMaxAggression);
    type.field("consumableScale", &WorldEvent::consumableScale);
    type.field("lapDurationScale", &WorldEvent::lapDurationScale)
        .field("aiHandicap", &WorldEvent::aiHandicap);
    type.field("backMarkerRange", &WorldEvent::backMarkerRange)
        .field("leaderRange", &WorldEvent::leaderRange);
    type.field("champModeChallengeLever", &WorldEvent::champModeChallengeLever);
    type.field("preRacingDrive", &WorldEvent::preRacingDrive);
}
