// The performance mode of the settings, turned into how often and how carefully the engine works.
#pragma once
#include "engine/scene/object.h"

class FrameRateManager : public Component {
public:
    static void Describe(Type<FrameRateManager>&) {}
    void OnFrame() override;

private:
    int performanceMode = -1; // as applied last
};
