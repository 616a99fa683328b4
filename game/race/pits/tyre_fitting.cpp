// What the crew does with tyres.
#include "engine/scene/search.h"
#include "game/car/vehicle.h"
#include "game/career/perk_registry.h"
#include "game/core/data/records.h"
#include "game/events/world_event.h"
#include "game/race/pits/pit_minigame.h"
#include "game/race/plug_n_play.h"
#include "game/race/racing_context.h"
#include "game/tweaks/race.h"

using Perks::PerkRegistry;

namespace {
constexpr const char* wheelNames[] = {"rearright", "frontright", "rearleft", "frontleft"};

Ref<Object> SetOf(Compound compound) {
    return PlugNPlay::inst ? PlugNPlay::inst->TyreSet(FieldText(compound) + "_Wheels") : Ref<Object>();
}

// Perks let rain tyres last longer.
float WearMod(Compound compound) {
    const float perk = PerkRegistry::wetWearInDryMod;
    return compound == Compound::Wet && perk >= 0 ? 1 - 0.5f * std::min(perk, 1.0f) : 1;
}

void Adjust(Tyre& tyre, const RacingContext& context) {
    tyre.ApplyUpgrades(WorldEvent::CurrentTier(), context.tyreGrip, context.speed, context.gripHCAP,
                       context.wearHCAP, PitMinigame::AreTyresWarm());
}
} // namespace

bool PitMinigame::AreTyresWarm() {
    return PerkRegistry::warmTyres;
}

void PitMinigame::FitSpecificTyres(Compound compound) {
    Vehicle& car = Car();
    if (TWK::RaceState != "Racing" && compound != Compound::None)
        car.raceRecord->lastTyreStrat = "-SHW"[static_cast<int>(compound)];
    if (car.control->team)
        car.control->team->tyresFitted = static_cast<int>(compound) - 1;
    if (randomTyres)
        return FitRandomTyres(compound);
    if (const Ref<Object> set = SetOf(compound))
        car.control->FitTyres(*set, WearMod(compound));
    for (const Ref<Tyre>& tyre : car.wheels)
        Adjust(*tyre, *racingContext);
}

void PitMinigame::FitRandomTyres(Compound wanted) {
    Vehicle& car = Car();
    Random& chance = Owner().InWorld().random;
    for (std::size_t wheel = 0; wheel < 4; ++wheel) {
        if (randomTyresFitted[wheel] == wanted)
            continue;
        const auto drawn = static_cast<Compound>(chance.Whole(1, 4));
        const Ref<Object> set = SetOf(drawn);
        const Ref<Object> tyre = set ? set->Child(wheelNames[wheel]) : Ref<Object>();
        if (!tyre)
            continue;
        randomTyresFitted[wheel] = drawn;
        car.ReplaceWheel(static_cast<int>(wheel), *tyre->Get<Tyre>(), WearMod(drawn));
        Adjust(*car.wheels[wheel], *racingContext);
    }
}
