// Up to four players may join while this is there.
#pragma once
#include "engine/routine/routine.h"
#include "engine/scene/object.h"

class UnlockFour : public Component {
public:
    // For a machine that lets only two in: player 1 holds both shoulder buttons, pulls and releases the
    // throttle, and goes round the cross. Whatever else he presses begins it anew.
    Routine CheatCode();

    void OnEnabled() override;
    static void Describe(Type<UnlockFour>&) {}
};
