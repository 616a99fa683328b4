// Finds out how fast a car holds each bend: drives it on an empty plain in ever tighter arcs, once for each
// load of fuel, and writes what it learned into a cornering curve. `build/fast/train` keeps it in content.
#pragma once
#include "engine/routine/routine.h"
#include "game/car/driver/cornering_curve.h"
#include "game/car/parts/part.h"
#include <array>
#include <map>

class CorneringTrainer : public Component {
public:
    Ref<Vehicle> vehicle;  // that learns
    Ref<Object> carConfig; // a template whose parts it takes over; may be absent
    Ref<Object> wheelSet;  // the tyres to fit; the curve on it is the one that is written
    int upgradeLevel = 3, tier = 4;
    bool recordCurve = false, done = false;

    void OnStarted() override;
    void OnStep() override;
    static void Describe(Type<CorneringTrainer>& type);

private:
    using Profile = std::map<int, float>; // speed by curvature in hundredths, below 0; the tightest first
    void Prepare();
    void Record();
    void Restart(float speed);
    Routine Learn();
    Routine DrivePass(float fuel);
    static List<float> GripCurve(const Profile& driven);
    Routine BrakeHard();
    static Curve BrakeCurve(const std::vector<std::pair<float, float>>& stop, float expected);

    Ref<CorneringCurve> profile;
    Ref<Vehicle> active;
    float motor = 0, brakes = 0, maxmotor = 1500, steer = 0;
    std::array<Vec3, 3> places{}; // on the ground, in the last three steps
    Profile corneringProfile;
};
