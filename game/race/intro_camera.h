// Shows the grid before a race: low along the row, from one car to the next, then all of it.
#pragma once
#include "engine/stage/camera.h"

class Vehicle;

class IntroCamera : public Component {
public:
    float along = 0;  // the grid: 0 at pole position, 1 at the last place
    float around = 0; // degrees that it has gone round the car there
    void OnFrame() override;
    static void Describe(Type<IntroCamera>& type);

private:
    struct View {
        Vec3 from, to;
    };
    void LineUp();
    View Before(std::size_t place) const;
    View Passing(float along) const;
    List<Ref<Vehicle>> row; // as they stand, the first in front
};
