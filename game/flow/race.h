// A race, and the ways to its track and away from it.
#pragma once
#include "game/flow/segue.h"

class F_BeginRaceSegue : public F_Segue {
public:
    F_BeginRaceSegue();
    FlowStep MoveOn() override;

protected:
    static void Arrive(); // time and sound as in every race
};

// Out of a race that is not over. Nothing of it counts.
class F_PostRaceSegue : public F_Segue {
public:
    F_PostRaceSegue();
    FlowStep MoveOn() override;
};

class F_Racing : public Flow {
public:
    F_Racing();                                    // begins the event's kind of race
    FlowStep Message(const Packet& pack) override; // "RaceDecided", "QuitRace", "RestartRace", "EndRace..."

    static void CleanUpForRestart(); // what a race leaves behind that the next one must not meet
    static FlowStep Again();         // the same scene once more
    static bool BeginAnew();         // in this scene; false: it has to be loaded again

protected:
    struct Begun {}; // by somebody else
    explicit F_Racing(Begun) {}
    virtual FlowStep Restart() { return Again(); }

private:
    static void EndRaceCommon(bool raceComplete);
    static void StopRacing();
    void Settle(); // once
    bool settled = false;
};

// After the last of the hot laps: another one, or away.
class F_HotLapPostRace : public Flow {
public:
    F_HotLapPostRace();
    FlowStep Message(const Packet& pack) override;
};
