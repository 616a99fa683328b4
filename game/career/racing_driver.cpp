#include "game/career/racing_driver.h"
#include "game/career/perk_registry.h"
#include "game/career/team_data.h"
#include "game/tweaks/twk.h"

std::span<const Word> Words(RacingDriver::Temperament) {
    using enum RacingDriver::Temperament;
    static constexpr Word words[] = {{"Timid", int(Timid)},
                                     {"Placid", int(Placid)},
                                     {"Vengeful", int(Vengeful)},
                                     {"Aggressive", int(Aggressive)},
                                     {"Ambitious", int(Ambitious)}};
    return words;
}

void RacingDriver::Describe(Type<RacingDriver>& type) {
    type.field("firstName", &RacingDriver::firstName).field("lastName", &RacingDriver::lastName);
    type.field("tla", &RacingDriver::tla)
        .field("temper", &RacingDriver::temper)
        .field("aggressionBoost", &RacingDriver::aggressionBoost);
    type.field("happiness", &RacingDriver::happiness).field("gender", &RacingDriver::gender);
}

void RacingDriver::ApplyImpactToRelationship(float impact) {
    static constexpr float takes[] = {0.2f, 0.5f, 2, 1.5f, 1}; // by temperament
    inRaceRelationshipDelta -=
        std::abs(impact * takes[static_cast<std::size_t>(temper)] * 0.1f) * Perks::PerkRegistry::spinDoctor;
}

float RacingDriver::GetCurrentRaceRelationship(const RacingDriver* other) const {
    static constexpr float towardsAnybody[] = {1, 0, -1, -2, -1}; // by temperament
    if (TWK::ProduceProgressionTimes == 1)
        return 0;
    if (other && TWK::PlayerTeamData && other->teamData == TWK::PlayerTeamData)
        return happiness + std::clamp(inRaceRelationshipDelta, -2.0f, 2.0f) -
               (temper == Temperament::Aggressive ? 1 : 0);
    return towardsAnybody[static_cast<std::size_t>(temper)];
}
