// Alone against the clock, from a rolling start. Now and then a rival who hates the player comes uninvited.
#pragma once
#include "game/car/rewind/snapshot.h"
#include "game/race/race_type_base.h"
#include "game/tweaks/twk.h"

class Text;
class TimeTrialTimer;

class RaceType_TimeTrial : public RaceType_Base, public ISnapshot {
public:
    static inline Ref<RaceType_TimeTrial> inst;

    float startingTime = 90;    // seconds: the fast target
    float secondPriceSecs = -5; // the slow one is that much later; below 0
    float redTimerLimitSec = 3; // before a target the clock turns urgent
    bool forceVarnel = false;   // the seventh team comes when nobody hates the player

    int GetPricePos() const; // 1 within the fast target, 2 within the slow one, 3 too late
    float SlowTime() const { return startingTime - secondPriceSecs; }

    bool Include() override { return Owner().Active(); }
    void Store(Floats& buffer, std::size_t& offset) override { buffer[offset++] = TWK::EventTime; }
    void Retrieve(const Floats& buffer, std::size_t& offset) override { TWK::EventTime = buffer[offset++]; }
    void OnCreated() override;
    static void Describe(Type<RaceType_TimeTrial>& type);

protected:
    Routine AutoRace() override;
    void CheckRules() override;

private:
    Ref<Vehicle> SpawnNemesis(Vehicle& player);
    Ref<TeamData> ChooseNemesis() const;
    void SetTargets();
    Routine StartRace();
    Routine AutoDriveCountdown();
    Routine CrossStartLine(Ref<Vehicle> nemesis);
    void ShowTargets();
    void EventEndRace();

    Ref<TimeTrialTimer> eventTimer;
    Ref<Object> targets;
    Ref<Text> msgGoal;
};
