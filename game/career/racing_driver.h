// A driver of the championship, the player too, and how he takes what happens on the track.
#pragma once
#include "game/career/base_character.h"
#include <span>

class TeamData;

class RacingDriver : public BaseCharacter {
public:
    enum class Temperament { Timid, Placid, Vengeful, Aggressive, Ambitious };

    Temperament temper = Temperament::Placid;
    float aggressionBoost = 0.2f;
    Ref<TeamData> teamData;
    std::string helmetLivery, tlaMaterial; // names of materials
    std::shared_ptr<Material> suitMaterial;
    int helmetIndex = 0;
    int wins = 0, podiums = 0, pro = 0; // of his life before, and how professional he is
    bool unlockedHeadToHead = false;    // can be challenged to a race of two
    float inRaceRelationshipDelta = 0;  // what this race changed about his happiness

    std::shared_ptr<Material> Suit() const override { return suitMaterial; }
    std::string HappinessToEmotion() override;
    float GetCurrentRaceRelationship(const RacingDriver* other); // below 0: a rival
    void ApplyImpactToRelationship(float impact);                // of the player's car
    // After the race. relPos: places behind the player; totalRelChange: of all drivers together.
    void ApplyRaceToRelationship(int relPos, float totalRelChange);
    float PostRaceReaction(int relPos) const;
    std::string BuffMessage() const; // about lending his team's technology
    static Ref<RacingDriver> LookUpFromId(int driverId);

    Value Contextualise(std::string_view key) override;
    void ContextSet(std::string_view key, const Value& value) override;
    static void Describe(Type<RacingDriver>& type);
};
std::span<const Word> Words(RacingDriver::Temperament);
