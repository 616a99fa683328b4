// What the papers write about the race, in the style of the league's time.
#pragma once
#include "game/flow/segue.h"

class F_HeadlineNews_Segue : public F_Segue {
public:
    // Reads what the story wants the page to show: a backdrop and up to two heads. Answers no when one of
    // them belongs to nobody; then there is no page.
    static bool Prep();
    FlowStep MoveOn() override;
};

class F_HeadlineNews : public Flow {
public:
    FlowStep Pump() override;                      // the picture is taken in the first frames
    FlowStep Message(const Packet& pack) override; // "Continue"

private:
    int frameCount = 0;
};
