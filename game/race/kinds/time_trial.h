// Alone against the clock, from a rolling start. Now and then a rival who hates the player comes uninvited.
#pragma once
#include "game/race/kinds/against_clock.h"

class RaceType_TimeTrial : public RaceType_AgainstClock {
public:
    static inline Ref<RaceType_TimeTrial> inst;

    float startingTime = 90;    // seconds: the fast target
    float secondPriceSecs = -5; // the slow one is that much later; below 0
    bool forceVarnel = false;   // the seventh team comes when nobody hates the player

    int GetPricePos() const; // 1 within the fast target, 2 within the slow one, 3 too late
    float SlowTime() const { return startingTime - secondPriceSecs; }

    void OnCreated() override;
    static void Describe(Type<RaceType_TimeTrial>& type);

protected:
    Routine AutoRace() override;
    void CheckRules() override;

private:
    Ref<Vehicle> SpawnNemesis(Vehicle& player);
    Ref<TeamData> ChooseNemesis() const;
    void SetTargets();
    Routine CrossStartLine(Ref<Vehicle> nemesis);
    void ShowTargets();
    void EventEndRace();

    Ref<Object> targets;
    Ref<Text> msgGoal;
    int shownWindow = 0; // as GetPricePos says; 0: none
};
