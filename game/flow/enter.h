// The game's main ways. Each does what must happen on the way at once, and answers the step that comes next.
#pragma once
#include "game/core/flow/flow.h"
#include <functional>

class EnterFlow {
public:
    using OnwardDelegate = std::function<FlowStep()>;

    static FlowStep EnterTitle();
    static FlowStep EnterProfile();

    // ---- to a race ----
    static FlowStep EnterRace(FlowStep from); // each race wears the car; a worn-out one is to be mended first
    static FlowStep EnterRaceScene();         // on the track of the current event
    static FlowStep QuickRace();              // on the active track, in the weather that the player chose
    static FlowStep PrototypeMultiplayerRace(); // among friends at one machine

    // ---- and back ----
    static FlowStep QuitRaceEarly();
    static FlowStep CheckInterstitial(const OnwardDelegate& onward) { return onward(); }
    static FlowStep ReturnToUIAfterCompletingRace(); // past the news, when there are any

    // What the header bar of all menus opens; empty for any other message.
    static FlowStep HeaderButtons(FlowStep from, const Packet& pack);
};
