// Over a race, for who tunes it: how far tyres slip, where the computer's drivers steer to and between which
// edges, and whether the player's fuel will last. The tweaks VisualiseG, VisualiseSteering and ShowIndicators
// switch the marks on.
#pragma once
#include "engine/canvas/text.h"
#include "engine/scene/pose.h"
#include "engine/stage/shape.h"

class Vehicle;

class RaceMarks : public Component {
public:
    Ref<Text> fuelMargin;
    void OnLate() override;
    static void Describe(Type<RaceMarks>& type);

private:
    void Mark(const Pose& place, Vec3 size, Colour colour);
    void ShowSlip(const Vehicle& car);
    void ShowWay(const Vehicle& car);
    void ShowFuel();
    List<Ref<Shape>> marks; // kept from frame to frame
    std::size_t used = 0;
};
