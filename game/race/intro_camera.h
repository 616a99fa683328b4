// Shows the grid before a race, first from one end to the other, then all of it; and the podium after it.
#pragma once
#include "engine/stage/camera.h"

class IntroCamera : public Component {
public:
    float seconds = 14; // for the way along the grid
    void OnFrame() override;
    static void Describe(Type<IntroCamera>& type);

private:
    float passed = 0, honoured = 0; // seconds before the start, and on the podium
};
