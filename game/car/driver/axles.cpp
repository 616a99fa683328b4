// From the driver's wishes to the four wheels.
#include "game/car/driver/car_control.h"
#include "game/car/vehicle.h"

// The first object below a wheel is what players see of it.
void CarControl::ApplyLocalPositionToVisuals(const Wheel& wheel, float visualOffset) {
    if (wheel.Owner().Children().empty())
        return;
    const Pose seen = wheel.LocalModelPose(wheel.Owner().InWorld().clock.StepShare());
    Object& model = *wheel.Owner().Children()[0];
    model.at = seen.position + Vec3(0, visualOffset, 0);
    model.turn = Turn(seen.rotation);
}

void CarControl::ShowWheels() const {
    for (const AxleInfo& axle : axleInfos)
        for (const Ref<Wheel>& wheel : {axle.leftWheel, axle.rightWheel})
            if (wheel)
                ApplyLocalPositionToVisuals(*wheel, axle.visualOffset);
}

float CarControl::UpdateAxles(float m, float s) {
    axel_m = m;
    axel_s = s;
    Body& body = *vehicle->rigid;
    const float forward = glm::dot(body.Velocity(), vehicle->pose.Forward());
    const float slow = Clamp01(1 - forward / 60), split = difflock * m * s;
    Tyre &rearRight = *vehicle->wheels[Vehicle::W_REAR_RIGHT],
         &rearLeft = *vehicle->wheels[Vehicle::W_REAR_LEFT];
    for (const AxleInfo& axle : axleInfos) {
        if (axle.steering) {
            axle.leftWheel->steerAngle = maxSteeringAngle * s + vehicle->wheels[Vehicle::W_FRONT_LEFT]->toe;
            axle.rightWheel->steerAngle = maxSteeringAngle * s + vehicle->wheels[Vehicle::W_FRONT_RIGHT]->toe;
        }
        if (axle.motor) {
            ApplyMotorTorque(rearRight, m - split, 1 - slow);
            ApplyMotorTorque(rearLeft, m + split, 1 - slow);
        }
    }
    rolls = true;
    if (slow > 0) {
        AddFakeWheelForce(rearRight, (m - split) * 2 * slow);
        AddFakeWheelForce(rearLeft, (m + split) * 2 * slow);
    }
    body.AddForce(vehicle->pose.Up() * (forward * downforce));
    return forward;
}

// A dirty tyre loses torque at low speed; the push below makes up for it.
void CarControl::ApplyMotorTorque(Tyre& tyre, float torque, float proportion) {
    const float clean = std::min(tyre.impairmentModifier * tyre.impairmentModifier, 1.0f);
    tyre.wheel->motorTorque = ((proportion - 1) * clean + 1) * tyre.tractionControl * torque;
}

void CarControl::AddFakeWheelForce(Tyre& tyre, float force) {
    const float push =
        tyre.tractionControl * tyre.impairmentModifier * tyre.surfaceGrip * force / tyre.wheel->radius;
    vehicle->rigid->AddForceAt(vehicle->pose.Forward() * push, vehicle->pose.ToWorld(tyre.placeOnCar));
}
