/*
 * Drives a car by itself to measure its grip and brakes, and writes the results into the
 * CorneringCurve of the wheel set. Learn runs a DrivePass for each fuel load, turns the fastest
 * speeds into grip curves, then measures braking. The routines only set motor, steer and brakes;
 * OnStep hands these to the car and calls Record while recordCurve is set. `active` stays empty
 * until Learn sets it, which keeps OnStep idle.
 */
#include "game/car/training/cornering_trainer.h"
#include "engine/base/log.h"
#include "engine/routine/waits.h"
#include "game/car/configure.h"
#include "game/car/route/circuit.h"
#include "game/car/vehicle.h"
#include <cmath>

namespace {
constexpr int Steps = 7000; // of one pass
constexpr int Tightest = 300;
constexpr Pose Start{{0, 0.64f, 0}, {0.70710678f, 0, -0.70710678f, 0}}; // looks along -x
} // namespace

void CorneringTrainer::Describe(Type<CorneringTrainer>& type) {
    type.field("vehicle", &CorneringTrainer::vehicle).field("carConfig", &CorneringTrainer::carConfig);
    type.field("wheelSet", &CorneringTrainer::wheelSet).field("tier", &CorneringTrainer::tier);
    type.field("upgradeLevel", &CorneringTrainer::upgradeLevel);
}

void CorneringTrainer::OnStarted() {
    Prepare();
    StartRoutine(Learn());
}

void CorneringTrainer::Prepare() {
    Vehicle& car = *vehicle;
    if (carConfig)
        Configure(car, *carConfig);
    car.frontWing->lift *= 1.1f;
    car.rearWing->lift *= 1.1f;
    // A pass measures one fuel load, so none is to be used up.
    car.engine->consumption = 0;
    maxmotor = car.engine->torqueCurveScale * 1000; // no more than it has on the track
    profile = wheelSet->Get<CorneringCurve>();
    car.control->selfDrive = true; // rivals grip better, and it is for them
    car.control->FitTyres(*wheelSet);
    for (const Ref<Tyre>& tyre : car.wheels)
        tyre->ApplyUpgrades(tier, upgradeLevel, upgradeLevel, 0, 1, true);
    car.control->selfDrive = false;
    car.ReadyForTrack();
    car.allowDriving = true; // nobody gives a start here
}

void CorneringTrainer::OnStep() {
    if (!active)
        return;
    active->control->UpdateAxles(motor, steer);
    active->brakes->Apply(brakes, active->speed, 0);
    places = {places[1], places[2], active->rigid->GetPose().position};
    // Height is left out, so bends are measured on the level.
    places[2].y = 0;
    if (recordCurve)
        Record();
}

void CorneringTrainer::Record() {
    const Vec3 before = places[1] - places[0], now = places[2] - places[1];
    const float way = glm::length(places[2] - places[0]), step = glm::length(now);
    if (way < 1e-5f || step < 1e-5f)
        return;
    const float straight = Clamp01(glm::dot(active->rigid->GetPose().Forward(), now / step));
    // `way` spans two steps, which gives half degrees a unit as in Circuit: 0.8 degrees over 0.8
    // units is 1, key -100. Sliding lowers it by the squared cosine between heading and motion; at
    // 60 degrees a quarter is left.
    const float curve = std::abs(SignedAngle(before, now)) * straight * straight / way;
    // Negative keys put the tightest bend first, as GripCurve needs it.
    const int key = -std::min(static_cast<int>(curve * 100), Tightest);
    float& best = corneringProfile[key];
    best = std::max(best, glm::length(active->rigid->Velocity()));
}

void CorneringTrainer::Restart(float speed) {
    active->rigid->Teleport(Start);
    active->rigid->SetVelocity(Start.Forward() * speed);
    active->rigid->SetSpin(Vec3(0));
}

// Half-waves of steering that grow, at a speed that falls.
Routine CorneringTrainer::DrivePass(float fuel) {
    corneringProfile.clear();
    active->fuelTank->contents = fuel;
    recordCurve = true;
    brakes = 0;
    bool restart = true;
    for (int left = Steps; left > 0; --left) {
        const auto t = static_cast<float>(left);
        // t runs down from 7000 while the peak grows from 0.03 towards 0.5. Negative half-waves
        // become 0, and in each of them the car is put back once, at speed t / 50: 70 when t is
        // 3500.
        steer = std::max(0.0f, std::sin(0.008f * t) * (0.03f + 0.47f * Clamp01(1 - t / Steps)));
        if (steer == 0 && restart) {
            recordCurve = false;
            Restart(t / 50);
            restart = false;
        } else if (steer > 0) {
            // Still false on the first steered step after a restart, so recording begins with the
            // second. By then the positions from before the jump have long left `places`.
            recordCurve = recordCurve || restart;
            restart = true;
        }
        motor = maxmotor * std::min(t / 6000, 1.0f);
        co_await PhysicsStep();
    }
    recordCurve = false;
    motor = 0;
    brakes = 1;
    auto stands = [this] { return active->speed <= 2; };
    co_await Until(stands);
}

// A gentler bend is at least as fast as a tighter one. What was never driven takes the value before it.
List<float> CorneringTrainer::GripCurve(const Profile& driven) {
    if (driven.empty())
        return {};
    Profile smoothed;
    float fastest = 0;
    // Keys rise from the tightest bend, so the running maximum lifts the gentler ones: 20, 18, 30
    // at -3, -2, -1 become 20, 20, 30.
    for (const auto& [key, speed] : driven)
        smoothed[key] = fastest = std::max(fastest, speed);
    List<float> curve;
    float value = 120;
    // The index is the key without its sign; 120 fills the places before the first driven one.
    for (int i = 0; i <= -driven.begin()->first; ++i) {
        if (const auto found = smoothed.find(-i); found != smoothed.end())
            value = found->second;
        curve.push_back(value);
    }
    // Steering only turns so far while it learns. In tighter bends the same grip holds less speed.
    const auto last = static_cast<float>(std::max<std::size_t>(curve.size() - 1, 1));
    // Speed squared times curvature is held: 20 at index 3 gives 20 * sqrt(3 / 12) = 10 at index
    // 12. The list ends at index 300.
    for (int i = static_cast<int>(curve.size()); i <= Tightest; ++i)
        curve.push_back(value * std::sqrt(last / static_cast<float>(i)));
    return curve;
}

// From a speed to 0.4 of it, as a share of what is expected. `stop` has speed and way of each step.
Curve CorneringTrainer::BrakeCurve(const std::vector<std::pair<float, float>>& stop, float expected) {
    Curve curve;
    for (float speed = 20; !stop.empty() && speed < stop.front().first; speed += 20) {
        const auto at = [&](float slower) {
            // The record must reach down to 0.4 of the speed, 8 for the first key, because the
            // entry found is read directly.
            return *std::ranges::find_if(stop, [&](const auto& each) { return each.first <= slower; });
        };
        const auto [from, begins] = at(speed);
        const auto [to, ends] = at(speed * 0.4f);
        // Deceleration is the difference of the squared speeds over twice the way: from 20 to 8 in
        // 16.8 units is 336 / 33.6 = 10, and with 12.5 expected the share is 0.8.
        curve.keys.push_back(
            {speed, (from * from - to * to) / (2 * std::max(ends - begins, 0.1f)) / expected});
    }
    return curve;
}

Routine CorneringTrainer::BrakeHard() {
    constexpr float Fuel = 30;
    active->fuelTank->contents = Fuel;
    motor = steer = 0;
    Restart(active->engine->estimatedTopSpeed * 0.6f);
    for (int settle = 0; settle < 20; ++settle)
        co_await PhysicsStep();
    brakes = 1;
    std::vector<std::pair<float, float>> stop;
    for (float way = 0; active->speed > 1; way += active->speed * FixedStep) {
        stop.push_back({active->speed, way});
        co_await PhysicsStep();
    }
    // Fuel counts in the tank and again here, so both must use the same number; at 30 the divisor
    // is 275.
    profile->brakeCurve =
        BrakeCurve(stop, CorneringCurve::BrakeForce * active->brakes->brakeTorque / (Fuel * 2.5f + 200));
}

Routine CorneringTrainer::Learn() {
    co_await Seconds(0.1);
    vehicle->control->Switch(false);
    active = vehicle;
    steer = 0;
    profile->corneringData.clear();
    profile->corneringData.resize(7);
    for (std::size_t pass = 0; pass < profile->corneringData.size(); ++pass) {
        co_await DrivePass(1 + CorneringCurve::FuelBand * static_cast<float>(pass));
        // Taken before the next pass, which clears corneringProfile.
        profile->corneringData[pass].gripCurve = GripCurve(corneringProfile);
    }
    co_await BrakeHard();
    Log(Level::Information, "DONE!");
    // Set last, once the grip curves and the brake curve are stored.
    done = true;
}
