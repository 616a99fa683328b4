// The three posts. What they are called, cost and say stands in a table in staff_character.cpp.
#pragma once
#include "game/career/staff_character.h"

class EngineerCharacter : public StaffCharacter {
public:
    float UpgradeCostMod() const { return SpecialOr(Special::UpgradeCostMod, 1); }
    bool Slapdash();   // a part more breaks
    bool Meticulous(); // one that should break does not

    CharType Kind() const override { return CharType::Engineer; }
    static void Describe(Type<EngineerCharacter>& type) { type.base<StaffCharacter>(); }
};

class CommercialManagerCharacter : public StaffCharacter {
public:
    float RecruitmentMod() const { return SpecialOr(Special::RecruitmentMod, 1); }
    int PromotionBonus() const;

    CharType Kind() const override { return CharType::Commercial; }
    static void Describe(Type<CommercialManagerCharacter>& type) { type.base<StaffCharacter>(); }
};

class PitCrewCharacter : public StaffCharacter {
public:
    float TimeIntoPitMod() const { return SpecialOr(Special::TimeIntoPitMod, 0); }              // seconds
    float RivalBlowoutChance() const { return 4 * SpecialOr(Special::RivalMalfunctionMod, 1); } // percent
    float RivalMechanicalFailureChance() const { return 5 * SpecialOr(Special::RivalMalfunctionMod, 1); }

    CharType Kind() const override { return CharType::PitCrew; }
    static void Describe(Type<PitCrewCharacter>& type) { type.base<StaffCharacter>(); }
};
