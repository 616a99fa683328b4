// Technology on loan: for some laps a rival's team makes one property of the car better, perhaps at the cost
// of another. Each league has its own offers.
#pragma once
#include "engine/scene/object.h"
#include <array>

class RacingDriver;

class Buffs : public Component {
public:
    struct RandomBuff {
        enum Effect {
            None,
            Braking,
            Efficiency,
            TyreGrip,
            Aerodynamics,
            TopSpeed,
            Acceleration,
            GearChange,
            TyreWear,
            Count
        };
        std::string team;
        int positive = None, negative = None; // effects; no negative: no drawback
        int laps = 0;                         // 0: withdrawn, or over
        int cost = 0;                         // Bux
        static void Describe(Type<RandomBuff>& type);
    };
    using Effect = RandomBuff::Effect;

    static inline std::array<Ref<Buffs>, 6> byTier; // by league number
    std::array<RandomBuff, 3> availableBuffs;
    RandomBuff activeBuff;
    int tier = 5;

    void GenerateFreshBuffs();
    void GenerateRandomBuff(RandomBuff& offer);
    void RefreshCosts();
    void MakeActive(int offer); // the player takes it
    void CancelActiveBuff() { activeBuff.laps = 0; }
    void SaveCareerData();
    void LoadCareerData();

    // ---- of the league that is played; without its offers nothing changes ----
    static int ModValue(int value, Effect effect); // what the lease makes of a level
    static int TopSpeed(int level) { return ModValue(level, Effect::TopSpeed); }
    static int Acceleration(int level) { return ModValue(level, Effect::Acceleration); }
    static int Aerodynamics(int level) { return ModValue(level, Effect::Aerodynamics); }
    static int TyreGrip(int level) { return ModValue(level, Effect::TyreGrip); }
    static int TyreWear(int level) { return ModValue(level, Effect::TyreWear); }
    static int Efficiency(int level) { return ModValue(level, Effect::Efficiency); }
    static int GearChange(int level) { return ModValue(level, Effect::GearChange); }
    static int Braking(int level) { return ModValue(level, Effect::Braking); }
    static std::string ModString(Effect effect); // "+2", "0", "-1"
    static int ActiveBuffLaps();
    static bool ConsumeLap(); // whether that was the last
    static Ref<RacingDriver> ActiveBuffDriver();
    static Ref<RacingDriver> LatestLender(); // also when all laps of the lease are driven
    static Ref<RacingDriver> Driver(int offer);
    static void EndRace(int lapsRaced, bool wasGP);

    void OnStarted() override;
    void OnDestroyed() override;
    static void Describe(Type<Buffs>& type);

private:
    static Ref<Buffs> Current();
};
