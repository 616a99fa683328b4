// All tweaks by name, and views of other values that read like tweaks. The tweaks themselves are in the headers
// of their subjects.
#pragma once
#include "game/core/data/registry.h"

namespace TWK {
TweakRegistry& Get();

// The league as a number: 1 for "F1", the top, to 5.
struct LeagueDigit {
    operator int() const;
    const LeagueDigit& operator=(int number) const;
};
// What the box "Upgrades" answers.
struct StatPrice {
    const char* property;
    operator int() const;
};
struct StatLevel : StatPrice {
    const StatLevel& operator=(int level) const;
};

inline constexpr LeagueDigit LeagueNumber{};
inline constexpr StatLevel UpgradeSpeed{"Speed"}, UpgradeAcceleration{"Acceleration"},
    UpgradeBraking{"Braking"}, UpgradeTyreWear{"TyreWear"}, UpgradeTyreGrip{"TyreGrip"},
    UpgradeEfficiency{"Efficiency"}, UpgradeAerodynamics{"Aerodynamics"}, UpgradeGearChange{"GearChange"};
inline constexpr StatPrice UpgradeCostAcceleration{"CostAcceleration"}, UpgradeCostBraking{"CostBraking"},
    UpgradeCostTyreWear{"CostTyreWear"}, UpgradeCostTyreGrip{"CostTyreGrip"},
    UpgradeCostEfficiency{"CostEfficiency"}, UpgradeCostAerodynamics{"CostAerodynamics"},
    UpgradeCostGearChange{"CostGearChange"};
} // namespace TWK
