// Who sits in a car, and how he feels about the others.
#pragma once
#include "engine/scene/object.h"

class TeamData;

class RacingDriver : public Component {
public:
    enum class Temperament { Timid, Placid, Vengeful, Aggressive, Ambitious };

    std::string firstName, lastName, tla; // tla: three letters for tables
    std::string gender = "M";             // M or F
    Temperament temper = Temperament::Placid;
    float aggressionBoost = 0.5f;
    float happiness = 0;               // towards the player, -4 to 3
    float inRaceRelationshipDelta = 0; // what this race changed about it
    Ref<TeamData> teamData;

    std::string FullName() const { return firstName + " " + lastName; }
    void ApplyImpactToRelationship(float impact);
    float GetCurrentRaceRelationship(const RacingDriver* other) const; // below 0: a rival
    static void Describe(Type<RacingDriver>& type);
};
std::span<const Word> Words(RacingDriver::Temperament);
