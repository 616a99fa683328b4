// Where a race is seen from until a camera follows a car: over the grid.
#pragma once
#include "engine/stage/camera.h"

class Overlook : public Component {
public:
    Ref<Camera> camera;
    float behind = 26, high = 9, ahead = 60; // units, from the start line; the last is what it looks at
    void OnCreated() override;
    static void Describe(Type<Overlook>& type);
};
