// The three people whom the player's team employs: engineer, commercial manager and chief of the pit crew.
// Each has a character that scales how things move his mood, and one trait at most that changes a rule.
#pragma once
#include "game/career/base_character.h"
#include <span>

enum class CharType : int { Engineer = 1, Commercial = 2, PitCrew = 4, Sponsor = 8 };
std::span<const Word> Words(CharType);

class StaffCharacter : public BaseCharacter {
public:
    enum class Special {
        None,
        UpgradeCostMod,
        RepairChanceMod,
        BuffCostMod,
        RecruitmentMod,
        PromotionBonusMod,
        TimeIntoPitMod,
        SuggestFuel,
        RivalMalfunctionMod,
        AccidentProne,
        Menace,
        HotTempered,
        Indiscrete
    };
    struct Traits {
        std::string plaintextDescription; // for authors
        bool isStarterCharacter = false;  // may be there when a career begins
        bool isProblemCharacter = false;  // one of these is
        // Factors; the first two are of what a present costs and brings.
        float happinessPurchaseCost = 1, happinessPurchaseMod = 1;
        float requestAmountMod = 1, requestChanceMod = 1, requestPositiveMod = 1, requestNegativeMod = 1;
        float dilemmaPositiveMod = 1, dilemmaNegativeMod = 1;
        float perkChoicePositiveMod = 1, perkChoiceNegativeMod = 1, raceFixingMod = 1;
        float engineerTickHappinessMod = 0, commercialTickHappinessMod = 0,
              pitcrewTickHappinessMod = 0;                                    // a race
        float effectOnColleaguesPositive = 0, effectOnColleaguesNegative = 0; // what of his moods they share
        float scaleColleaguePositive = 1, scaleColleagueNegative = 1;         // what he makes of theirs
        Special special = Special::None;
        float specialAmount = 0;       // a factor, a chance in percent or seconds
        List<std::string> description; // keys of texts, three at most
        static void Describe(Type<Traits>& type);
    };

    Traits personality;
    bool quitRisk = false;    // may leave
    bool beenUnhappy = false; // since he was last content

    virtual CharType Kind() const = 0;
    bool Functional() const { return id != 0 && injured <= 0; }
    int HappinessCost() const;
    int MedicCost() const;
    void BuyHappiness() { happiness = ClampHappiness(happiness + personality.happinessPurchaseMod); }
    Ref<Object> GetTeamLogo();
    // A change of his own that his colleagues feel.
    void SpreadHappiness(float value, const Ref<StaffCharacter>& colleagueA,
                         const Ref<StaffCharacter>& colleagueB);

    // ---- the special trait; nothing special without it, or when he cannot work ----
    float BuffCostModifier() const { return SpecialOr(Special::BuffCostMod, 1); }
    bool AccidentProne();
    bool LooseLipped() { return Has(Special::Indiscrete) && Roll(0, 100); }
    std::string AccidentSelfString() const;
    std::string AccidentOtherString() const;
    bool Menace(Ref<StaffCharacter>& victim); // which of his colleagues he hurts, and whether he does

    Value Contextualise(std::string_view key) override;
    void ContextSet(std::string_view key, const Value& value) override;
    void SaveCareerData() override;
    void LoadCareerData() override;
    static void Describe(Type<StaffCharacter>& type);

protected:
    void Feel(float change);
    bool Has(Special special) const { return Functional() && personality.special == special; }
    float SpecialOr(Special special, float otherwise) const {
        return Has(special) ? personality.specialAmount : otherwise;
    }
    bool Roll(int from, int below); // whether the trait's amount is above a number drawn from these
};
std::span<const Word> Words(StaffCharacter::Special);
