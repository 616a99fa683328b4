// The first race of a player who has no career yet.
#pragma once
#include "game/flow/race.h"

class F_TutorialSegue : public F_BeginRaceSegue {
public:
    static constexpr const char* Track = "Tutorial_Circuit";
    FlowStep MoveOn() override;
};

class F_Tutorial : public Flow {
public:
    F_Tutorial();
    FlowStep Message(const Packet& pack) override; // "QuitRace", "RestartRace"
};
