// Everybody whom a career knows: staff, drivers, sponsors, callers. Texts and scripts ask them by name, and
// change how they feel.
#pragma once
#include "engine/stage/material.h"
#include "game/core/data/context.h"

class BaseCharacter : public BaseMonoContext {
public:
    static constexpr float Furious = -4, Delighted = 3; // the ends of all happiness

    std::string firstName, lastName;
    std::string tla;                     // three letters for tables
    std::string gender = "M";            // M or F
    std::string fullNameHidden;          // the name that saves know: custom names leave it alone
    std::string description, roleString; // keys of texts
    std::string appearanceCode;          // the head, part by part
    Ref<Object> appearance;              // and the head itself, once somebody has looked
    std::string skinMaterial;
    List<std::string> demandPrefixes; // of the texts with which it asks for something
    int id = 0;                       // place in its list of the cast; staff: 0 is nobody
    float happiness = 0;              // towards the player
    float mpHappiness = 0;            // the same among friends on one machine; never saved
    float displayedHappiness = 0;     // what a meter shows at the moment
    int injured = 0;                  // races until it is fit again

    // Makes the head of a character. Set by who can.
    static inline std::function<Ref<Object>(BaseCharacter&)> generateHead;

    float& ModeSafeHappiness(); // of the mode that is played
    static float ClampHappiness(float value) { return std::clamp(value, Furious, Delighted); }
    std::string HappinessToExpression(); // Injured, Fuming, Angry, Neutral, Happy
    virtual std::string HappinessToEmotion();
    std::string FullName() const;
    virtual std::shared_ptr<Material> Suit() const { return {}; }
    std::string Ordinal(std::string_view usage, int position) const;
    Ref<Object> Appearance();

    std::string UID() const override { return fullNameHidden; }
    Value Contextualise(std::string_view key) override;
    void ContextSet(std::string_view key, const Value& value) override;
    std::string ListProperties() override;
    void SaveCareerData() override;
    void LoadCareerData() override;
    static void Describe(Type<BaseCharacter>& type);
};

class Sponsor : public BaseCharacter {
public:
    int goalsNeeded = 0, leagueNeeded = 0, goalsPassed = 0;

    Value Contextualise(std::string_view key) override;
    void SaveCareerData() override;
    void LoadCareerData() override;
    static void Describe(Type<Sponsor>& type);
};

// Offers money for races that end as he wants.
class ShadyCharacter : public BaseCharacter {
public:
    Value Contextualise(std::string_view key) override;
    static void Describe(Type<ShadyCharacter>& type) { type.base<BaseCharacter>(); }
};

// Always looks the same.
class IncidentalCharacter : public BaseCharacter {
public:
    std::string expression;

    Value Contextualise(std::string_view key) override;
    static void Describe(Type<IncidentalCharacter>& type);
};
