// The light of a picture, as its shaders read it.
#pragma once
#include "engine/stage/stage.h"

struct LightNow {
    Vec3 toSun{0, 1, 0}, sunLight{0};
    bool shadows = true;
    Vec3 above, below; // with what the scene adds to them
    struct Lamp {
        glm::vec4 place; // metres; w: its reach
        glm::vec4 light;
    };
    Lamp lamps[4];
    int lampCount = 0;
    float fogKind = 0, fogDensity = 0, fogStart = 0, fogEnd = 0; // metres
    glm::vec4 fogColour{0};

    LightNow(const Stage& stage, Vec3 eye); // metres; of many lamps the nearest count
};
