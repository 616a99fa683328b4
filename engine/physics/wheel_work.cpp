// What a wheel does to its body. Spring and tyre are solved for the end of the step, so that the grip does
// not depend on how long a step is.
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
    state.turned = std::remainder(state.turned + state.turning * seconds, 6.2831853f);
}

btVector3 GroundVelocity(const btCollisionObject& ground, const btVector3& point) {
    const btRigidBody* body = btRigidBody::upcast(&ground);
    return body && !body->isStaticObject()
               ? body->getVelocityInLocalPoint(point - body->getWorldTransform().getOrigin())
               : btVector3(0, 0, 0);
}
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
    const Met ground = simulation.CastDown(from, to, {.layers = wheel.layers, .except = &car});
    if (!ground.solid || ground.normal.dot(up) < 0.3f)
        return Turn(wheel, seconds);
    const float extension = ground.share * (reach + radius) - 2 * radius;
    GroundHit& hit = wheel.state.hit;
    const btVector3 &normal = ground.normal, &point = ground.point;
    hit.collider = ground.collider;
    hit.triangle = ground.triangle;
    hit.point = FromBullet(point);
    hit.normal = FromBullet(normal);
    wheel.state.grounded = true;
    wheel.state.compression = std::max(wheel.suspensionDistance - extension, 0.0f);

    // Spring and damper against the mass that they carry.
    const btVector3 arm = point - place.getOrigin();
    const btVector3 groundVelocity = GroundVelocity(*ground.solid->object, point);
    btVector3 velocity = body.getVelocityInLocalPoint(arm) - groundVelocity;
    const WheelSpring& spring = wheel.suspensionSpring;
    const float closing = -velocity.dot(normal) / std::max(0.3f, normal.dot(up));
    const float carried =
        std::min(1 / body.computeImpulseDenominator(point, normal), wheel.sprungMass * 1.5f);
    const float pressed =
        wheel.suspensionDistance - extension - wheel.suspensionDistance * spring.targetPosition;
    const float stop = std::max(-extension, 0.0f); // beyond the end of its way it gets ten times as hard
    const float hardness = stop > 0 ? spring.spring * 10 : spring.spring;
    const float load =
        std::max(0.0f, wheel.sprungMass * gravity.length() +
                           (spring.spring * (pressed + closing * seconds) + spring.damper * closing +
                            (hardness - spring.spring) * stop) /
                               (1 + (spring.damper * seconds + hardness * seconds * seconds) / carried));
    if (!(load * seconds < Hardest))
        return Turn(wheel, seconds);
    hit.force = load;
    body.applyImpulse(normal * (load * seconds), arm);

    // The tyre. What gravity does in this step counts already, or a parked car would creep down a slope.
    const btVector3 forward = (ahead - normal * normal.dot(ahead)).normalized(), side = normal.cross(forward);
    hit.forwardDirection = FromBullet(forward);
    hit.sidewaysDirection = FromBullet(side);
    const btVector3 armOfTyre = arm + up * wheel.forceAppPointDistance;
    velocity = body.getVelocityInLocalPoint(armOfTyre) - groundVelocity + gravity * seconds;
    const float along = velocity.dot(forward), across = velocity.dot(side);
    const float reference = std::max(std::abs(along), SlowestSlip);
    const btVector3 grabbed = place.getOrigin() + armOfTyre;
    const float massAlong = 0.5f / body.computeImpulseDenominator(grabbed, forward);
    const float massAcross = 0.5f / body.computeImpulseDenominator(grabbed, side);
    const auto pull = [&](const SlipCurve& curve, float before, float give) { // a force
        const float slip = std::abs(before);
        return std::copysign((slip - SlipLeft(curve, slip, give * load, reference)) / give, before);
    };
    const float inertia = Inertia(wheel);
    float turning = 0;
    float forceAlong = pull(wheel.forwardFriction, -along, seconds / massAlong); // as if locked
    const float drive = inertia * wheel.state.turning / seconds + wheel.motorTorque - radius * forceAlong;
    if (std::abs(drive) > wheel.brakeTorque) { // the brake does not hold it
        const float free = wheel.state.turning +
                           seconds * (wheel.motorTorque - std::copysign(wheel.brakeTorque, drive)) / inertia;
        forceAlong = pull(wheel.forwardFriction, free * radius - along,
                          seconds * (radius * radius / inertia + 1 / massAlong));
        turning = free - seconds * radius * forceAlong / inertia;
    }
    float forceAcross = -pull(wheel.sidewaysFriction, across, seconds / massAcross);

    // Close to standstill the tyre holds on to a place; sums of small speeds would creep.
    const SlipCurve& sideways = wheel.sidewaysFriction;
    const float most = load * std::max(sideways.extremumValue * sideways.stiffness, 0.0f);
    if (std::abs(across) < 0.3f && std::abs(along) < 0.3f) {
        const float strength = 0.05f * massAcross / (seconds * seconds), room = most / strength;
        if (!std::exchange(wheel.state.held, true))
            wheel.state.anchor = FromBullet(top);
        const btVector3 away = top - ToBullet(wheel.state.anchor);
        const float wayAcross = away.dot(side), wayAlong = away.dot(forward);
        const bool locked = turning == 0 && wheel.brakeTorque > 0;
        const float keptAcross = std::clamp(wayAcross, -room, room);
        const float keptAlong = locked ? std::clamp(wayAlong, -room, room) : 0;
        wheel.state.anchor += FromBullet(side * (wayAcross - keptAcross) + forward * (wayAlong - keptAlong));
        forceAcross -= strength * keptAcross;
        forceAlong -= strength * keptAlong;
    } else {
        wheel.state.held = false;
    }
    const float total = std::hypot(forceAlong, forceAcross);
    const float cap =
        std::max(most, load * wheel.forwardFriction.extremumValue * wheel.forwardFriction.stiffness);
    const float share = total > cap && total > 0 ? cap / total : 1;

    wheel.state.turning = Damped(turning, wheel.dampingRate, seconds);
    Roll(wheel.state, seconds);
    hit.forwardSlip = (turning * radius - along) / reference;
    hit.sidewaysSlip = across / reference;
    const btVector3 impulse = (forward * forceAlong + side * forceAcross) * (share * seconds);
    if (impulse.length2() < Hardest * Hardest && armOfTyre.length2() < Hardest)
        body.applyImpulse(impulse, armOfTyre);
}
