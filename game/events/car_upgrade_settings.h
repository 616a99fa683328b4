// The levels that the player's car has been brought to in one league, and what the next ones cost. One more
// of these, "PreviewUpgrades", has the levels of a purchase that is only being looked at.
#pragma once
#include "game/core/data/context.h"
#include <limits>

class CarUpgradeSettings : public BaseMonoContext {
public:
    static constexpr int NoMore = std::numeric_limits<int>::max(); // instead of a price

    int speed = 0, acceleration = 0, braking = 0, tyreWear = 0, tyreGrip = 0, efficiency = 0,
        aerodynamics = 0, gearChange = 0; // 0 to 15
    int costSpeed = NoMore, costAcceleration = NoMore, costBraking = NoMore, costTyreWear = NoMore,
        costTyreGrip = NoMore, costEfficiency = NoMore, costAerodynamics = NoMore, costGearChange = NoMore;

    void RefreshCosts(); // in the league that is played
    int CheapestUpgradeCost() const;
    bool PurchaseAvailable() const;
    int CountRemainingUpgrades() const;
    static int CountUpgrades() { return 24; } // eight properties, three levels a league
    float AveragePerformanceLevel() const;
    void Clone(const CarUpgradeSettings& other); // its levels

    // ---- with what is on loan ----
    int BuffedSpeed() const;
    int BuffedAcceleration() const;
    int BuffedAerodynamics() const;
    int BuffedTyreGrip() const;
    int BuffedGearChange() const;
    int BuffedEfficiency() const;
    int BuffedBraking() const;
    float TopSpeedReadout() const;
    float AccelerationReadout() const;
    float HandlingReadout() const;
    float BrakingReadout() const;
    float EfficiencyReadout() const;

    std::string UID() const override;
    Value Contextualise(std::string_view key) override;
    void ContextSet(std::string_view key, const Value& value) override;
    void SaveCareerData() override;
    void LoadCareerData() override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<CarUpgradeSettings>& type);

private:
    std::vector<int> first; // levels, as authors wrote them: what a career has that never saved any
    Routine AskPrices();    // as soon as there is somebody who makes them
};
