// Rivals who hate the player play tricks on his team before a race, and later call to enjoy it.
#pragma once
#include "game/story/droplet.h"

class TeamData;

class RivalPrankDroplet : public CooldownDroplet { // each trick once a career
public:
    int percentage = 0; // that he does it
    Ref<TeamData> nemesis;

    bool CooledDown() override;
    Routine Execute() override;
    Routine InjureStaff();
    Routine RandomTyres();
    Routine PaintCar();
    static void Describe(Type<RivalPrankDroplet>& type);

private:
    void Begin(const char* fallout);
};

class PrankFalloutDroplet : public CooldownDroplet {
public:
    Ref<Object> callScreen;
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<PrankFalloutDroplet>& type);
};
