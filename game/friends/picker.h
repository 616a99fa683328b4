// One of a few values, gone through with left and right, or with a press on either half of it.
#pragma once
#include "engine/canvas/control.h"

class Picker : public Control {
public:
    bool upright = false; // up and down instead
    Event onLess, onMore;
    Event onDone; // chosen with a key or a pad; without a call that is one more
    bool Feel(Gesture gesture, Touch& touch) override;
    bool Step(Vec2 direction) override;
    static void Describe(Type<Picker>& type);
};
