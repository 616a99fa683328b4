// What the staff's perks change about cars and races. Plain numbers that everybody reads; they stand at the
// values of a team without perks.
#pragma once

namespace Perks {
struct PerkRegistry {
    // slipstream and boost
    static inline float slipstreamRangeMod = 1, slipstreamDecayMod = 0.01f, slipstreamGatherMod = 1;
    static inline float turboEffectMod = 1.5f, turboComsumpionMod = 1, turboDownforceMod = 0;
    // the car
    static inline float collisionDamageMod = 1, componentWearMod = 1, wetWearInDryMod = 0,
                        dryGripInWetMod = 0;
    static inline float reserveTankSize = 0, autoQuickStart = 0, offTrackHandling = 0,
                        impairmentReduction = 0;
    static inline bool arcadePhysics = false;
    // pits and rewinds
    static inline float fuellingRateMod = 1, repairTimeMod = 1, tyreChangeMod = 1, pitWheelRateMod = 1;
    static inline bool warmTyres = false, autoTyres = false, autoFuel = false, infiniteRewinds = false;
    static inline int pitGivesRewind = 0, lapGivesRewind = 0, gridPosBoost = 0;
    static inline float respawnVelocity = 0, spinDoctor = 1;
    static inline bool restartGPs = false; // a grand prix may be begun anew
};
} // namespace Perks
