// The values of a league by name: for texts and scripts, and for the save.
#include "game/career/answers.h"
#include "game/career/tier_context.h"
#include "game/core/data/career.h"
#include <variant>

namespace {
// In the order in which they are saved. What authors decide, and what is counted anew, is not saved.
struct Row {
    std::string_view key;
    std::variant<int TierContext::*, float TierContext::*, std::string TierContext::*> member;
    bool saved = true;
};
using T = TierContext;
constexpr Row Rows[] = {
    {"index", &T::index, false},
    {"TrophiesTotal", &T::trophiesTotal, false},
    {"TrophiesToPromote", &T::trophiesToPromote, false},
    {"MinAccelerationModifier", &T::minAccelerationModifier, false},
    {"MinTopSpeedModifier", &T::minTopSpeedModifier, false},
    {"MinCorneringModifier", &T::minCorneringModifier, false},
    {"MinBrakingModifier", &T::minBrakingModifier, false},
    {"GpTrophiesTotal", &T::gpTrophiesTotal, false},
    {"MinReliability", &T::minReliability, false},
    {"ReliabilityDecay", &T::reliabilityDecay, false},
    {"SponsorTally", &T::sponsorTally, false},
    {"SeasonLength", &T::seasonLength, false},
    {"EraString", &T::eraString, false},
    {"StartSeasonProgressMod", &T::startSeasonProgressMod, false},
    {"EndSeasonProgressMod", &T::endSeasonProgressMod, false},
    {"TyrePingForce", &T::tyrePingForce, false},
    {"GPWins", &T::gPWins},
    {"GPWinsInRow", &T::gPWinsInRow},
    {"TrophiesComplete", &T::trophiesComplete},
    {"GpTrophiesComplete", &T::gpTrophiesComplete},
    {"SeasonProgress", &T::seasonProgress},
    {"RivalProgress", &T::rivalProgress},
    {"DisplayedProgress", &T::displayedProgress},
    {"DisplayedSeason", &T::displayedSeason},
    {"BonusSpeed", &T::bonusSpeed},
    {"BonusAcceleration", &T::bonusAcceleration},
    {"BonusBraking", &T::bonusBraking},
    {"BonusTyreGrip", &T::bonusTyreGrip},
    {"BonusTyreWear", &T::bonusTyreWear},
    {"BonusGearChange", &T::bonusGearChange},
    {"BonusAerodynamics", &T::bonusAerodynamics},
    {"BonusEfficiency", &T::bonusEfficiency},
    {"BonusInstantPit", &T::bonusInstantPit},
    {"BonusRefuel", &T::bonusRefuel},
    {"BonusWingRepair", &T::bonusWingRepair},
    {"BonusReward", &T::bonusReward},
    {"MechFailSeq", &T::mechFailSeq},
    {"RacesSinceCash", &T::racesSinceCash},
    {"ExtraFailureCount", &T::extraFailureCount},
    {"Reliability", &T::reliability},
    {"EngineReliabilityMod", &T::engineReliabilityMod},
    {"SuspensionReliabilityMod", &T::suspensionReliabilityMod},
    {"GearboxReliabilityMod", &T::gearboxReliabilityMod},
    {"BrakesReliabilityMod", &T::brakesReliabilityMod},
    {"InstalledBodyShell", &T::installedBodyShell},
    {"InstalledBodyShellPattern", &T::installedBodyShellPattern},
    {"CarColA", &T::carColA},
    {"CarColB", &T::carColB},
    {"SuitColA", &T::suitColA},
    {"SuitColB", &T::suitColB},
    {"SponsorA", &T::sponsorA},
    {"SponsorB", &T::sponsorB},
    {"SponsorC", &T::sponsorC},
    {"SponsorD", &T::sponsorD},
    {"SponsorE", &T::sponsorE},
    {"SponsorATime", &T::sponsorATime},
    {"SponsorBTime", &T::sponsorBTime},
    {"SponsorCTime", &T::sponsorCTime},
    {"SponsorDTime", &T::sponsorDTime},
    {"SponsorETime", &T::sponsorETime},
    {"WinningBodyShell", &T::winningBodyShell},
    {"WinningBodyShellPattern", &T::winningBodyShellPattern},
    {"WinningCarColA", &T::winningCarColA},
    {"WinningCarColB", &T::winningCarColB},
    {"WinningSponsorA", &T::winningSponsorA},
    {"WinningSponsorB", &T::winningSponsorB},
    {"WinningSponsorC", &T::winningSponsorC},
    {"WinningSponsorD", &T::winningSponsorD},
    {"WinningSponsorE", &T::winningSponsorE},
};

const Row* Find(std::string_view key) {
    static const auto rows = [] {
        std::unordered_map<std::string_view, const Row*> map;
        for (const Row& row : Rows)
            map.emplace(row.key, &row);
        return map;
    }();
    const auto found = rows.find(key);
    return found == rows.end() ? nullptr : found->second;
}

void Take(int& into, const Value& value) {
    into = value.ToInt();
}
void Take(float& into, const Value& value) {
    into = value.ToFloat();
}
void Take(std::string& into, const Value& value) {
    into = value.Text();
}

const Answers<TierContext> Derived = {
    {"CanPromoteToNextLeague", Says<&T::CanPromoteToNextLeague>},
    {"CurrentSeason", Says<&T::CurrentSeason>},
    {"SeasonProgressWrap", Says<&T::SeasonProgressWrap>},
    {"SeasonProgressPostRace", Says<&T::SeasonProgressPostRace>},
    {"AllComplete", Says<&T::AllComplete>},
    {"AllTiersTrophiesComplete", [](T&) -> Value { return T::AllTiersTrophiesComplete(); }},
    {"TrophiesDisplay", Says<&T::TrophiesDisplay>},
    {"CarColNameA", Says<&T::CarColNameA>},
    {"CarColNameB", Says<&T::CarColNameB>},
    {"CarColAColor", Says<&T::CarColAColor>},
    {"CarColBColor", Says<&T::CarColBColor>},
    {"ShellPatternBaseOne", Says<&T::ShellPatternBaseOne>},
};
} // namespace

Value TierContext::Contextualise(std::string_view key) {
    if (const Row* row = Find(key))
        return std::visit([this](auto member) { return Value(this->*member); }, row->member);
    const auto answer = Derived.find(key);
    return answer != Derived.end() ? answer->second(*this) : BaseMonoContext::Contextualise(key);
}

void TierContext::ContextSet(std::string_view key, const Value& value) {
    if (const Row* row = Find(key))
        std::visit([&](auto member) { Take(this->*member, value); }, row->member);
    else
        BaseMonoContext::ContextSet(key, value);
}

void TierContext::SaveCareerData() {
    for (const Row& row : Rows)
        if (row.saved)
            std::visit(
                [&](auto member) {
                    CareerData::SaveObject(UID() + "_" + std::string(row.key), this->*member);
                },
                row.member);
}

void TierContext::LoadCareerData() {
    for (const Row& row : Rows)
        if (row.saved)
            std::visit(
                [&](auto member) {
                    CareerData::LoadObjects(UID() + "_" + std::string(row.key), this->*member);
                },
                row.member);
    reliability = std::clamp(reliability, 0.0f, 100.0f); // what was written by hand may be anything
    seasonProgress = std::clamp(seasonProgress, 0, 1'000'000);
}
