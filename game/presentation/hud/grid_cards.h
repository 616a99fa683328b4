// Says who is who while the grid is shown before a race: a card over each car.
#pragma once
#include "engine/scene/object.h"

class Camera;

class GridCards : public Component {
public:
    Ref<Object> card;   // a DriverInfo with a LocationTracker
    Ref<Camera> camera; // that shows the grid

    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<GridCards>& type);

private:
    List<Ref<Object>> cards;
};
