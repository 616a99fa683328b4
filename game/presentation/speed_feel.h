// Beside the camera of a player: what speed does to it. The lens opens, the edge of the picture streams past,
// and the road is felt.
#pragma once
#include "engine/scene/component.h"

class SpeedFeel : public Component {
public:
    void OnLate() override; // after the camera has been put in place
    static void Describe(Type<SpeedFeel>& type);

private:
    float fast = 0; // km/h, calmed
};
