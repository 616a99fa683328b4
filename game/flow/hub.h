// The career's hub: from here to the races, to other kinds of play, or back to the save slots.
#pragma once
#include "game/core/flow/flow.h"

class F_GameModeInCareer : public Flow {
public:
    F_GameModeInCareer();
    FlowStep Message(const Packet& pack) override;
    FlowStep Resume(const Packet& pack) override;

private:
    FlowStep ToTheRaces();
};
