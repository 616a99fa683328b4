// The tweaks of the game. `TWK::Bux` is the value itself, `TWK::_Bux` the tweak that holds it, for who wants
// to hand it on or to have its text. catalogue.inc lists them.
#pragma once
#include "game/core/data/registry.h"

class RaceData;
class TeamData;

class TWK {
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

public:
#define TWEAK(kind, name, saved, shown)                                                                      \
    static kind##Tweak _##name;                                                                              \
    static constexpr auto& name = _##name.value;
#define OBJECT_TWEAK(type, name)                                                                             \
    static ClassTweak<::type> _##name;                                                                       \
    static constexpr auto& name = _##name.value;
#include "game/tweaks/catalogue.inc"
#undef TWEAK
#undef OBJECT_TWEAK

    static TweakRegistry& Get(); // by name

    // ---- views of other values, not tweaks ----
    static constexpr LeagueDigit LeagueNumber{};
    static constexpr StatLevel UpgradeSpeed{"Speed"}, UpgradeAcceleration{"Acceleration"},
        UpgradeBraking{"Braking"}, UpgradeTyreWear{"TyreWear"}, UpgradeTyreGrip{"TyreGrip"},
        UpgradeEfficiency{"Efficiency"}, UpgradeAerodynamics{"Aerodynamics"}, UpgradeGearChange{"GearChange"};
    static constexpr StatPrice UpgradeCostAcceleration{"CostAcceleration"}, UpgradeCostBraking{"CostBraking"},
        UpgradeCostTyreWear{"CostTyreWear"}, UpgradeCostTyreGrip{"CostTyreGrip"},
        UpgradeCostEfficiency{"CostEfficiency"}, UpgradeCostAerodynamics{"CostAerodynamics"},
        UpgradeCostGearChange{"CostGearChange"};
};
