// Shows the grid before a race, first from one end to the other, then all of it.
#pragma once
#include "engine/stage/camera.h"

class IntroCamera : public Component {
public:
    float along = 0; // the grid: 0 at pole position, 1 at the last place
    void OnFrame() override;
    static void Describe(Type<IntroCamera>& type);
};
