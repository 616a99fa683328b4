// The career's hub: from here to the races, to other kinds of play, or back to the save slots.
#pragma once
#include "game/flow/segue.h"

class F_GameModeInCareer : public Flow {
public:
    F_GameModeInCareer();
    FlowStep Message(const Packet& pack) override;
    FlowStep Resume(const Packet& pack) override;

private:
    FlowStep ToTheRaces();
};

// The same screen for who has not entered a career yet: to the races, to friends, or back to the title.
class F_GameMode : public Flow {
public:
    F_GameMode();
    FlowStep Message(const Packet& pack) override;
};

class F_ProfileToRaceEventsScreenSegue : public F_Segue {
public:
    FlowStep MoveOn() override;
};

class F_ProfileToMultiplayerScreenSegue : public F_Segue {
public:
    FlowStep MoveOn() override;
};
