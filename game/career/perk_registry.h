// What the staff's perks change about cars, races and people: plain numbers that everybody reads. Until a
// career applies its own they suit a race for its own sake.
#pragma once
#include "engine/scene/component.h"
#include <array>

enum class CharType : int;

namespace Perks {
class Perk;

class PerkRegistry : public Component {
public:
    static inline Ref<PerkRegistry> inst;

    // ---- slipstream and boost ----
    static inline float slipstreamRangeMod =
        1; // length of the hole in the air behind a car; 0: there is none
    static inline float slipstreamDecayMod = 0.01f, slipstreamGatherMod = 1;
    static inline float turboEffectMod = 1.5f, turboComsumpionMod = 1, turboDownforceMod = 0;
    // ---- the car ----
    static inline float collisionDamageMod = 1, componentWearMod = 1, wetWearInDryMod = 0,
                        dryGripInWetMod = 0;
    static inline float reserveTankSize = 0, autoQuickStart = 0, offTrackHandling = 0,
                        impairmentReduction = 0;
    static inline bool arcadePhysics = false;
    // ---- pits and rewinds ----
    static inline float fuellingRateMod = 1, repairTimeMod = 1, tyreChangeMod = 1, pitWheelRateMod = 1;
    static inline bool warmTyres = false, autoTyres = false, autoFuel = false, infiniteRewinds = false;
    static inline int pitGivesRewind = 0, lapGivesRewind = 0, gridPosBoost = 0;
    static inline float respawnVelocity = 0;
    static inline bool restartGPs = false; // a grand prix may be begun anew
    // ---- people ----
    static inline float engineerHappiness = 0, commercialHappiness = 0, pitCrewHappiness = 0; // a race
    static inline float shadyShield = 1;      // factor of the chance to be caught
    static inline float shadyConnections = 1; // percent: that the shady character calls
    static inline float spinDoctor = 1;       // factor of what collisions do to the rivals' mood
    static inline float charmOffensive = 0;   // what a clean race does to it
    static inline float notoriety = 1;
    static inline std::array<bool, 50> sponsorsActive{}; // ten a league, the lowest first

    // ---- what authors decide; by league, behind one for nobody ----
    List<float> defaultOffTrackHandlingByTier, defaultImpairmentReductionByTier, defaultCollisionDamageByTier;
    List<float> defaultProOffTrackHandlingByTier, defaultProImpairmentReductionByTier,
        defaultProCollisionDamageByTier;
    List<Ref<Perk>> allPerks; // in the order in which they are saved

    // Checks that run while cars race.
    static inline std::vector<std::function<void()>> inRacePerkMonitor;
    static void StartRace();
    static void EndRace();
    static void MonitorRace();

    // ---- what holds in which mode ----
    static void ApplyDefaultPerks(int tier, bool allowProMode);
    static void ApplyCareerPerks(); // whenever slots, staff or league have changed
    static void ApplyChampionshipPerks();
    static void ApplyHotLapPerks();
    static float PerkSlottedHappinessMod(int count); // what so many working perks do to their staff's mood

    Ref<Perk> GetPerkByName(std::string_view name) const;
    static void CheckForUpgradedPerks(); // slots take the best that is owned of each chain
    static int OwnedOfTypeByTier(CharType type);

    // ---- sponsors' logos on the car ----
    void UpdateBodyshellLogos();
    int CheckSponsorSlotted(int id, bool fillEmpty);

    void SaveCareerData();
    void LoadCareerData();
    void OnCreated() override;
    void OnStep() override;
    static void Describe(Type<PerkRegistry>& type);

private:
    List<int> activeSponsorsWithoutSlot;
    std::array<int, 50> remapChangedSponsors{};
};
} // namespace Perks
