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
    static constexpr float FuelBand = 20; // units of fuel from one profile to the next
    List<HandlingProfile> corneringData;
    Curve brakeCurve;

    float GetSpeedForCurve(float curve, float fuel) const; // 1000 when there is no data: no limit
    static void Describe(Type<CorneringCurve>& type);
};
