// A track that was opened directly: for those who build it. Chooses a race that suits the place.
#pragma once
#include "game/core/flow/flow.h"

class F_DebugRacing : public Flow {
public:
    F_DebugRacing();
    FlowStep Pump() override; // on to the race
};
