// The short way into a race: nothing to read or to choose before the lights, unless the car starts from its box.
#pragma once
#include "game/flow/race.h"

class F_SkipToIntroCamSegue : public F_BeginRaceSegue {
public:
    explicit F_SkipToIntroCamSegue(bool throughPits = false) : throughPits(throughPits) {}
    FlowStep MoveOn() override;

private:
    bool throughPits;
};

class F_SkipToIntroCam : public Flow { // sets the race up
public:
    explicit F_SkipToIntroCam(bool throughPits = false);
    FlowStep Message(const Packet& pack) override; // "PNPRaceReady"
};

class F_PreRacePits : public Flow { // until the car leaves its box for the grid
public:
    F_PreRacePits();
    FlowStep Message(const Packet& pack) override; // "LeftPitForGrid"
};

class F_RaceIntroCamera : public Flow {
public:
    F_RaceIntroCamera();
    FlowStep Pump() override;
    FlowStep Message(const Packet& pack) override; // "RestartRace", "QuitRace"
};

class F_InRace : public F_Racing {
public:
    F_InRace();

protected:
    FlowStep Restart() override;
};
