// Begins the game, in whichever scene it was started.
#pragma once
#include "engine/scene/component.h"

class FlowStarter : public Component {
public:
    void OnStarted() override;
    static void Describe(Type<FlowStarter>&) {}

private:
    Routine WaitForSceneReady();
};
