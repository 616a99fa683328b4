// How fast a car can take a bend, by how much fuel it carries. The trainer drives the curves and writes them
// down.
#pragma once
#include "engine/scene/object.h"

struct HandlingProfile {
    List<float> gripCurve; // speed by curvature, a value each hundredth
    static void Describe(Type<HandlingProfile>& type);
};

class CorneringCurve : public Component {
public:
    static constexpr float FuelBand = 20;   // units of fuel from one profile to the next
    static constexpr float BrakeForce = 30; // that rivals expect of their brakes, on a straight road
    List<HandlingProfile> corneringData;
    Curve brakeCurve; // by the speed from which it brakes: the share of that force that is really there

    float GetSpeedForCurve(float curve, float fuel) const; // 1000 when there is no data: no limit
    float BrakeShare(float speed) const { return brakeCurve.keys.empty() ? 1 : brakeCurve.At(speed); }
    static void Describe(Type<CorneringCurve>& type);
};
