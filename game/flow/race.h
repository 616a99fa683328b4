// A race, and the way to its track.
#pragma once
#include "game/flow/segue.h"

class F_BeginRaceSegue : public F_Segue {
public:
    F_BeginRaceSegue();
    FlowStep MoveOn() override;
};

// Out of a race that is not over. Nothing of it is saved.
class F_PostRaceSegue : public F_Segue {
public:
    F_PostRaceSegue();
    FlowStep MoveOn() override;
};

class F_Racing : public Flow {
public:
    F_Racing();
    FlowStep Message(const Packet& pack) override; // "QuitRace", "RestartRace"
};
