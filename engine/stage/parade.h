// Objects that follow each other along the track of a landscape, with a camera behind one of them: to look at
// a place before anybody races there.
#pragma once
#include "engine/scene/object.h"

class Camera;

class Parade : public Component {
public:
    float speed = 70; // units a second
    float from = 800; // of the last car, units after the start line
    float gap = 11;   // units between two cars
    int follow = 0;   // the car before the camera, the last one is 0
    Ref<Camera> camera;

    void OnFrame() override;
    static void Describe(Type<Parade>& type);

private:
    void Place(Object& car, float distance, float aside) const;
};
