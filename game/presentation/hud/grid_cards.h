// Says who is who while the grid is shown before a race: a card over the car that the camera is closest to.
#pragma once
#include "engine/scene/object.h"

class Camera;
class Vehicle;

class GridCards : public Component {
public:
    Ref<Object> card;   // a DriverInfo with a LocationTracker
    Ref<Camera> camera; // that shows the grid

    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;
    static void Describe(Type<GridCards>& type);

private:
    List<Ref<Object>> cards;
    List<Ref<Vehicle>> whose;
};
