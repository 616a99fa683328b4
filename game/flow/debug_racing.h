// A track that was opened directly: for those who build it. Chooses a race that suits the place.
#pragma once
#include "game/flow/race.h"

class F_DebugRacing : public Flow {
public:
    F_DebugRacing();
    FlowStep Pump() override; // on to the race
};

// Friends who have chosen no devices. Some pads only wake when the race has begun: the last one is player 1's, who has
// had the keyboard, and the others keep theirs.
class F_RacingFriends : public F_Racing {
public:
    FlowStep Pump() override;
};
