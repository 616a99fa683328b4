// Alone on the track, against the clock: a rolling start that the computer drives, and a clock that counts up
// from the line on.
#pragma once
#include "game/car/rewind/snapshot.h"
#include "game/race/race_type_base.h"
#include "game/tweaks/race.h"

class Text;
class TimeTrialTimer;

class RaceType_AgainstClock : public RaceType_Base, public ISnapshot {
public:
    float redTimerLimitSec = 3; // before a target the clock turns urgent

    bool Include() override { return Owner().Active(); }
    void Store(Floats& buffer, std::size_t& offset) override { buffer[offset++] = TWK::EventTime; }
    void Retrieve(const Floats& buffer, std::size_t& offset) override { TWK::EventTime = buffer[offset++]; }
    static void Describe(Type<RaceType_AgainstClock>& type);

protected:
    void FindClock(const std::string& kind, const std::string& timer); // in the display of this kind
    Vehicle& SetupPlayerRolling();
    void RollOff(); // the computer drives until it has counted to the player's turn
    Routine CrossedTheLine();
    void ShowClock();

    Ref<Object> display; // of this kind of race
    Ref<TimeTrialTimer> eventTimer;

private:
    Routine StartRace();
    Routine AutoDriveCountdown();
};
