// On a camera or a car: hears the race for one of the players.
#pragma once
#include "engine/stage/camera.h"

class Hullabalistener : public Component {
public:
    Ref<Camera> camera; // when there is one, it listens only while that runs
    int priority = 0;   // of several for one player the highest counts
    int player = 0;     // 0 to 3
    void OnFrame() override;
    static void Describe(Type<Hullabalistener>& type);
};
