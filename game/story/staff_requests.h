// The player's own people ask for money: for something they could do better, or before something breaks.
#pragma once
#include "game/core/data/context.h"
#include "game/story/droplet.h"

class TeamData;
namespace Perks {
class Perk;
}

class StaffRequestDroplet : public CooldownDroplet {
public:
    Ref<Object> requestScreen;
    int falloutChance = 100; // percent: that a refusal puts the perk out of action
    int requestAmount = 0;   // Bux
    Ref<Perks::Perk> chosenPerk;
    ContextBox* caller = nullptr; // with who asks

    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<StaffRequestDroplet>& type);
};

class RepairRequestDroplet : public CooldownDroplet {
public:
    Ref<Object> requestScreen;
    int requestAmount = 0;   // Bux
    char mechFailCode = 'N'; // what the season has for this round: 'Y' a failure, 'R' sabotage
    Ref<TeamData> nemesis;   // who is behind the latter

    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<RepairRequestDroplet>& type);

private:
    bool Sabotaged();
    bool SomethingWillBreak(); // by itself
    void RandomiseFailure();
    int Price();
};
