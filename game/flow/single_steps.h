// Steps that nothing in the game leads to at present. Developers begin them with the console's `step`.
#pragma once
#include "game/flow/screen_step.h"

class F_NotImplemented : public Flow {};

class F_PostRaceWaitForTweets : public Flow {
public:
    FlowStep Pump() override;
};

// A bought result comes out: the staff is angry, and up to ten of the season's points are gone.
class F_CaughtRaceFixing : public F_Screen {
public:
    F_CaughtRaceFixing();

protected:
    FlowStep Leave() override;
};
