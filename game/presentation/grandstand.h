// The people on the stand at the start, opposite the pits: heard from wherever the stand is nearest.
#pragma once
#include "engine/scene/object.h"

class Grandstand : public Component {
public:
    float from = -270, to = 30; // along the lap, from the start line; units
    float across = 30;          // from the middle of the road
    std::string noise = "Crowd";
    void OnCreated() override;
    static void Describe(Type<Grandstand>& type);
};
