// The game's main ways. Each does what must happen on the way at once, and answers the step that comes next.
#pragma once
#include "game/core/flow/flow.h"
#include <functional>

class EnterFlow {
public:
    static FlowStep EnterTitle();
    static FlowStep EnterProfile();
    static FlowStep QuitRaceEarly();
    static FlowStep QuickRace(); // on the active track, in the weather that the player chose
    static FlowStep
    CheckInterstitial(const std::function<FlowStep()>& onward); // between a race and what follows
};
