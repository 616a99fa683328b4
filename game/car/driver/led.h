// Where a car is led to: a moment of somebody's drive, and a drive that goes on elsewhere. Recorded ones are
// in ghost_record.h.
#pragma once
#include "engine/scene/pose.h"

class Vehicle;

struct DriveMoment {
    Vec3 position{0};
    glm::quat rotation{1, 0, 0, 0};
    Vec3 velocity{0};
    float accelerationIntent = 0, steeringIntent = 0; // above 1: boosts
    float timer = 0;                                  // seconds since the drive began

    // Whether a car can be in this state, on this track. Gives the rotation its proper length.
    bool Check();
};

// A car that somebody drives elsewhere. Its own values are where it should be now, worked out from what was
// last heard of it; no news, or news that cannot be true, leave them as they are.
class NetCarSync : public DriveMoment {
public:
    static constexpr int Patience = 40; // steps without news until it stays where it is

    int tooFast = 0, tooSlow = 0; // steps in which the car was ahead of this, or behind
    float tooFastAmount = 0, tooSlowAmount = 0;

    void SetTarget(Vehicle& car); // leads it from now on
    void Receive(const DriveMoment& news);
    bool JITUpdate(double now); // in real time; once in each physics step

private:
    DriveMoment heard;
    double startTime = 0;
    int requestsSinceLastData = 0;
};
