// The performance mode of the settings, turned into how often, how carefully and how richly the engine works.
#pragma once
#include "engine/scene/object.h"

class FrameRateManager : public Component {
public:
    static void Describe(Type<FrameRateManager>&) {}
    void OnFrame() override;

private:
    int performanceMode = -1, pictureRate = 0; // as applied last
    float screenScale =
        0; // share of the screen's pixels that the world is drawn in at best; 0: not yet known
};
