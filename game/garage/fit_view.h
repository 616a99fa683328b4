// Beside a camera: on a screen that is narrower than 16:9 it sees as much from left to right as on that.
#pragma once
#include "engine/stage/camera.h"

class FitView : public Component {
public:
    Ref<Camera> camera;
    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<FitView>& type);

private:
    float wanted = 0; // degrees, as authors wrote it
};
