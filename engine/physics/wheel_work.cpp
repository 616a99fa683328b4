// What a wheel does to its body. Spring and tyre are solved for the end of the step, so that the grip does
// not depend on how long a step is.
#include "engine/base/rounds.h"
#include "engine/physics/simulation.h"
#include <cmath>

namespace {
constexpr float SlowestSlip = 3; // units a second below which slip is measured against this speed
constexpr float Hardest = 1e5f;  // impulse; beyond it some setting is no number

// Slip, as a speed, that is left when the tyre has pulled for a step: left + strength * grip(left) = before.
// `strength` is the speed that a grip of 1 takes away. Slip is measured against `reference`.
float SlipLeft(const SlipCurve& curve, float before, float strength, float reference) {
    const float peak = std::max(curve.extremumSlip, 0.0f) * reference,
                end = std::max(curve.asymptoteSlip * reference, peak);
    const float most = std::max(strength * curve.stiffness * curve.extremumValue, 0.0f),
                least = std::max(strength * curve.stiffness * curve.asymptoteValue, 0.0f);
    if (before <= 0)
        return 0;
    if (before <= peak + most) { // up to the peak the grip is most * t * (2 - t): a steep start, a flat top
        const float sum = peak + 2 * most;
        const float t = 2 * before / (sum + std::sqrt(std::max(sum * sum - 4 * most * before, 0.0f)));
        return peak * std::min(t, 1.0f);
    }
    if (before >= end + least)
        return before - least;
    float low = 0, high = 1; // of the way from the peak to the end
    for (int i = 0; i < 14; ++i) {
        const float t = (low + high) / 2, grip = most + (least - most) * t * t * (3 - 2 * t);
        (peak + (end - peak) * t + grip < before ? low : high) = t;
    }
    return peak + (end - peak) * low;
}

float Inertia(const Wheel& wheel) {
    return std::max(0.5f * wheel.mass * wheel.radius * wheel.radius, 1e-4f);
}

float Damped(float turning, float rate, float seconds) {
    return turning * (1 - std::clamp(rate * seconds, 0.0f, 1.0f));
}

void Roll(WheelState& state, float seconds) {
    if (!(std::abs(state.turning) < 1e6f)) // after a setting that is no number
        state.turning = 0;
    state.turned = WithoutRounds(state.turned + state.turning * seconds, 6.2831853f);
}

btVector3 GroundVelocity(const btCollisionObject& ground, const btVector3& point) {
    const btRigidBody* body = btRigidBody::upcast(&ground);
    return body && !body->isStaticObject()
               ? body->getVelocityInLocalPoint(point - body->getWorldTransform().getOrigin())
               : btVector3(0, 0, 0);
}

void StandOn(WheelState& state, const Met& ground, float compression) {
    state.hit.collider = ground.collider;
    state.hit.triangle = ground.triangle;
    state.hit.point = FromBullet(ground.point);
    state.hit.normal = FromBullet(ground.normal);
    state.grounded = true;
    state.compression = compression;
}

// Spring and damper against the mass that they carry.
float SpringForce(const Wheel& wheel, float weight, float extension, float closing, float carried,
                  float seconds) {
    const WheelSpring& spring = wheel.suspensionSpring;
    const float pressed =
        wheel.suspensionDistance - extension - wheel.suspensionDistance * spring.targetPosition;
    const float stop = std::max(-extension, 0.0f); // beyond the end of its way it gets ten times as hard
    const float hardness = stop > 0 ? spring.spring * 10 : spring.spring;
    return std::max(0.0f,
                    weight + (spring.spring * (pressed + closing * seconds) + spring.damper * closing +
                              (hardness - spring.spring) * stop) /
                                 (1 + (spring.damper * seconds + hardness * seconds * seconds) / carried));
}

// What a tyre that stands on the ground does in a step.
struct TyreWork {
    const Wheel& wheel;
    WheelState& state;
    float load, seconds, radius;

    btVector3 forward{0, 0, 0}, side{0, 0, 0};
    float along = 0, across = 0; // how fast it moves over the ground
    float reference = 0;         // the speed that slip is measured against
    float massAlong = 0, massAcross = 0;
    float turning = 0, forceAlong = 0, forceAcross = 0;

    void Measure(const btRigidBody& body, const btVector3& arm, const btVector3& ahead,
                 const btVector3& normal, const btVector3& velocity) {
        forward = ahead;
        side = normal.cross(forward);
        state.hit.forwardDirection = FromBullet(forward);
        state.hit.sidewaysDirection = FromBullet(side);
        along = velocity.dot(forward);
        across = velocity.dot(side);
        reference = std::max(std::abs(along), SlowestSlip);
        const btVector3 grabbed = body.getWorldTransform().getOrigin() + arm;
        massAlong = 0.5f / body.computeImpulseDenominator(grabbed, forward);
        massAcross = 0.5f / body.computeImpulseDenominator(grabbed, side);
    }

    float Force(const SlipCurve& curve, float before, float give) const {
        const float slip = std::abs(before);
        return std::copysign((slip - SlipLeft(curve, slip, give * load, reference)) / give, before);
    }

    void Pull() {
        const float inertia = Inertia(wheel);
        forceAlong = Force(wheel.forwardFriction, -along, seconds / massAlong); // as if locked
        const float drive = inertia * state.turning / seconds + wheel.motorTorque - radius * forceAlong;
        if (std::abs(drive) > wheel.brakeTorque) { // the brake does not hold it
            const float free =
                state.turning +
                seconds * (wheel.motorTorque - std::copysign(wheel.brakeTorque, drive)) / inertia;
            forceAlong = Force(wheel.forwardFriction, free * radius - along,
                               seconds * (radius * radius / inertia + 1 / massAlong));
            turning = free - seconds * radius * forceAlong / inertia;
        }
        forceAcross = -Force(wheel.sidewaysFriction, across, seconds / massAcross);
    }

    float MostAcross() const {
        const SlipCurve& sideways = wheel.sidewaysFriction;
        return load * std::max(sideways.extremumValue * sideways.stiffness, 0.0f);
    }

    // Close to standstill it holds on to a place; sums of small speeds would creep.
    void HoldOn(const btVector3& top) {
        if (!(std::abs(across) < 0.3f && std::abs(along) < 0.3f)) {
            state.held = false;
            return;
        }
        const float strength = 0.05f * massAcross / (seconds * seconds), room = MostAcross() / strength;
        if (!std::exchange(state.held, true))
            state.anchor = FromBullet(top);
        const btVector3 away = top - ToBullet(state.anchor);
        const float wayAcross = away.dot(side), wayAlong = away.dot(forward);
        const bool locked = turning == 0 && wheel.brakeTorque > 0;
        const float keptAcross = std::clamp(wayAcross, -room, room);
        const float keptAlong = locked ? std::clamp(wayAlong, -room, room) : 0;
        state.anchor += FromBullet(side * (wayAcross - keptAcross) + forward * (wayAlong - keptAlong));
        forceAcross -= strength * keptAcross;
        forceAlong -= strength * keptAlong;
    }

    // Both ways together it pulls no harder than one way alone.
    btVector3 Impulse() const {
        const float total = std::hypot(forceAlong, forceAcross);
        const float cap = std::max(MostAcross(), load * wheel.forwardFriction.extremumValue *
                                                     wheel.forwardFriction.stiffness);
        const float share = total > cap && total > 0 ? cap / total : 1;
        return (forward * forceAlong + side * forceAcross) * (share * seconds);
    }

    void Finish() {
        state.turning = Damped(turning, wheel.dampingRate, seconds);
        Roll(state, seconds);
        state.hit.forwardSlip = (turning * radius - along) / reference;
        state.hit.sidewaysSlip = across / reference;
    }
};
} // namespace

void WheelWork::Turn(Wheel& wheel, float seconds) {
    wheel.state.compression = 0;
    wheel.state.grounded = wheel.state.held = false;
    wheel.state.hit.force = wheel.state.hit.forwardSlip = wheel.state.hit.sidewaysSlip = 0;
    float& turning = wheel.state.turning;
    turning += seconds * wheel.motorTorque / Inertia(wheel);
    turning = Damped(turning, wheel.dampingRate, seconds);
    const float braked = seconds * wheel.brakeTorque / Inertia(wheel);
    turning = std::abs(turning) <= braked ? 0 : turning - std::copysign(braked, turning);
    Roll(wheel.state, seconds);
}

void WheelWork::Step(Wheel& wheel, const Solid& car, Simulation& simulation, const btVector3& gravity,
                     float seconds) {
    btRigidBody& body = *car.rigid;
    const btTransform& place = body.getWorldTransform();
    const btMatrix3x3& axes = place.getBasis();
    const float steer = glm::radians(wheel.steerAngle);
    const btVector3 up = axes.getColumn(1), ahead = axes * btVector3(std::sin(steer), 0, std::cos(steer));
    const btVector3 top = place * ToBullet(wheel.onBody.ToWorld(wheel.centre) - wheel.body->centreOfMass);

    // The ground. The ray begins above the wheel, so that one that is pressed in still finds the road.
    const float radius = std::max(wheel.radius, 0.01f), reach = wheel.suspensionDistance + radius;
    const btVector3 from = top + up * radius, to = top - up * reach;
    if (!Sane(FromBullet(from)) || !Sane(FromBullet(to)))
        return Turn(wheel, seconds);
    const Met ground = simulation.CastShort(from, to, {.layers = wheel.layers, .except = &car});
    if (!ground.solid || ground.normal.dot(up) < 0.3f)
        return Turn(wheel, seconds);
    const float extension = ground.share * (reach + radius) - 2 * radius;
    StandOn(wheel.state, ground, std::max(wheel.suspensionDistance - extension, 0.0f));

    const btVector3 &normal = ground.normal, arm = ground.point - place.getOrigin();
    const btVector3 groundVelocity = GroundVelocity(*ground.solid->object, ground.point);
    const btVector3 velocity = body.getVelocityInLocalPoint(arm) - groundVelocity;
    const float closing = -velocity.dot(normal) / std::max(0.3f, normal.dot(up));
    const float carried =
        std::min(1 / body.computeImpulseDenominator(ground.point, normal), wheel.sprungMass * 1.5f);
    const float load =
        SpringForce(wheel, wheel.sprungMass * gravity.length(), extension, closing, carried, seconds);
    if (!(load * seconds < Hardest))
        return Turn(wheel, seconds);
    wheel.state.hit.force = load;
    body.applyImpulse(normal * (load * seconds), arm);

    // What gravity does in this step counts already, or a parked car would creep down a slope.
    const btVector3 armOfTyre = arm + up * wheel.forceAppPointDistance;
    TyreWork tyre{wheel, wheel.state, load, seconds, radius};
    tyre.Measure(body, armOfTyre, (ahead - normal * normal.dot(ahead)).normalized(), normal,
                 body.getVelocityInLocalPoint(armOfTyre) - groundVelocity + gravity * seconds);
    tyre.Pull();
    tyre.HoldOn(top);
    const btVector3 impulse = tyre.Impulse();
    tyre.Finish();
    if (impulse.length2() < Hardest * Hardest && armOfTyre.length2() < Hardest)
        body.applyImpulse(impulse, armOfTyre);
}
