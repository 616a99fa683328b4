#include "game/car/parts/slipstream.h"
#include "engine/base/log.h"
#include "engine/scene/search.h"
#include "game/car/vehicle.h"
#include "game/career/perk_registry.h"
#include "game/events/specialisms.h"
#include "game/race/kinds/normal_race.h"
#include "game/tweaks/race.h"
#include <cmath>

using Perks::PerkRegistry;

void Slipstream::Describe(Type<Slipstream>& type) {
    type.field("contents", &Slipstream::contents);
}

void Slipstream::ForceFixedUpdate() {
    if (boosting) {
        contents = std::max(contents - consumptionRate * PerkRegistry::turboComsumpionMod, 0.0f);
        TWK::UsedBoost = 1;
        if (contents == 0) {
            boosting = false;
            boostHasBeenEmpty = true;
        }
    } else {
        Refill(accumulationAmt * PerkRegistry::slipstreamGatherMod);
    }
    if (contents > 10)
        boostHasBeenEmpty = false;
    const float target = 1 - 0.4f * accumulationAmt;
    dragModifier +=
        (target - dragModifier) * (target <= dragModifier ? 0.5f : Clamp01(PerkRegistry::slipstreamDecayMod));
    accumulating = accumulationAmt > 0;
    accumulationAmt = 0;
}

void Slipstream::Accumulate(float amount, Vehicle& from) {
    if (amount < accumulationAmt)
        return;
    accumulationAmt = amount;
    accumulatingFrom = from;
}

void Slipstream::Store(Floats& buffer, std::size_t& offset) {
    buffer[offset++] = contents;
    buffer[offset++] = static_cast<float>(TWK::UsedBoost);
    MyExtensions::Push(buffer, offset, boostHasBeenEmpty);
}

void Slipstream::Retrieve(const Floats& buffer, std::size_t& offset) {
    contents = buffer[offset++];
    TWK::UsedBoost = static_cast<int>(buffer[offset++]);
    boostHasBeenEmpty = MyExtensions::PullBool(buffer, offset);
}

void GiveSlipstream::Describe(Type<GiveSlipstream>& type) {
    type.link("vehicle", &GiveSlipstream::vehicle, Link::Above);
}

void GiveSlipstream::OnTriggerStay(Collider&, Collider& other) {
    constexpr float Slowest = 40;
    const Ref<Vehicle> follower = InParents<Vehicle>(other.Owner());
    if (!follower || follower == vehicle || !follower->slipstream || vehicle->speed <= Slowest ||
        follower->speed <= Slowest || vehicle->control->pitStage != CarControl::PitStage::None ||
        follower->control->pitStage != CarControl::PitStage::None)
        return;
    const float aside = follower->trackCounter->racePosition.x - vehicle->trackCounter->racePosition.x;
    follower->slipstream->Accumulate(std::max(1 - 0.5f * std::abs(aside), 0.0f), *vehicle);
}

void GiveSlipstream::ApplyScale() {
    const auto collider = Owner().Get<Collider>();
    if (PerkRegistry::slipstreamRangeMod == 0) {
        if (!RaceType_NormalRace::hackOnlineMP) {
            collider->Switch(false);
            return;
        }
        Log(Level::Error, "Slipstream range 0 when setting up online MP");
        PerkRegistry::slipstreamRangeMod = 1;
    }
    Owner().scale.z *= PerkRegistry::slipstreamRangeMod;
    if (Specialisms::inst)
        Owner().at.z *= Specialisms::inst->slipstreamDistanceModifier;
    collider->Changed();
}
