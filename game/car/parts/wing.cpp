#include "engine/physics/collider.h"
#include "engine/scene/search.h"
#include "game/car/parts/chassis.h"
#include "game/car/vehicle.h"
#include "game/career/perk_registry.h"
#include "game/events/world_event.h"
#include "game/tweaks/race.h"
#include <cmath>

void Wing::Describe(Type<Wing>& type) {
    type.field("isFront", &Wing::isFront).field("efficacy", &Wing::efficacy);
    type.field("impactDamage", &Wing::impactDamage).field("detatchableMesh", &Wing::detatchableMesh);
    type.field("drag", &Wing::drag).field("lift", &Wing::lift);
    type.field("tyreFrictionProportion", &Wing::tyreFrictionProportion);
}

void Wing::OnCreated() {
    originalLift = lift;
    originalDrag = drag;
}

void Wing::OnStarted() {
    vehicle = InParents<Vehicle>(Owner());
    rigid = InParents<Body>(Owner());
    placeOnCar = WorldPose(vehicle->Owner()).ToLocal(WorldPose(Owner()).position);
    drag.z = -std::abs(drag.z);
    for (int axis = 0; axis < 3; ++axis)
        damageAngles[axis] = static_cast<float>(Dice().Whole(-5, 5));
    if (detatchableMesh) {
        meshPosition = detatchableMesh->at;
        meshRotation = detatchableMesh->turn;
        meshParent = detatchableMesh->Parent();
        Loosen(false);
    }
    if (detatchableMesh)
        for (const Ref<Collider>& collider : detatchableMesh->GetAll<Collider>(Among::All))
            collider->Switch(false); // until it comes off
}

// As long as it sits on the car it is no body of its own.
void Wing::Loosen(bool loose) {
    for (const Ref<Collider>& collider : detatchableMesh->GetAll<Collider>(Among::All))
        collider->Switch(loose);
    if (const auto body = detatchableMesh->Get<Body>())
        body->Switch(loose);
}

void Wing::Upgrade(const Wing& to, int aeroLevel) {
    if (originalLift == 0) {
        originalLift = lift;
        originalDrag = drag;
    }
    const float t = UpgradeShare(aeroLevel);
    lift = originalLift * (1 + 0.5f * t);
    drag = Mix(originalDrag, to.drag, t);
    drag.z = -std::abs(drag.z);
}

void Wing::OnStep() {
    if (!vehicle || !vehicle->readyForTrack)
        return;
    const Pose& car = vehicle->pose;
    const Vec3 air = glm::conjugate(car.rotation) * rigid->Velocity();
    damageRelatedEfficacy = (efficacy.At(damage) + 1) * 0.5f;
    downforce = damageRelatedEfficacy * lift * std::max(air.z * std::abs(air.z) + speedToLiftModifier, 0.0f);
    Vec3 force = drag * air * glm::abs(air);
    if (vehicle->slipstream)
        force.z *= vehicle->slipstream->dragModifier;
    force.y += downforce;
    constexpr float ForceScale = 0.55f;
    worldForce = car.rotation * force * ForceScale;
    rigid->AddForceAt(worldForce * downforceProportion, car.ToWorld(placeOnCar));
    const float grip = 1 - downforce * tyreFrictionProportion / (2 * vehicle->chassis->mass);
    for (std::size_t wheel : {isFront ? 1u : 0u, isFront ? 3u : 2u})
        vehicle->wheels[wheel]->curveScale = grip;
    if (!detatchableMesh)
        return;
    if (damage >= Lost) {
        if (TWK::RaceState != "Racing")
            detatchableMesh->Switch(false);
        return;
    }
    detatchableMesh->Switch(true);
    if (detached)
        Attach();
    Sway();
}

// ---- the visible wing ----

void Wing::Sway() {
    const float k = Clamp01((damage - 10) / 90);
    if (damage < 10) {
        if (jiggle != Vec3(0)) {
            jiggle = jiggleVel = Vec3(0);
            detatchableMesh->turn = meshRotation;
        }
        return;
    }
    const float speed = vehicle->speed;
    if (static_cast<float>(Dice().Whole(0, 10'000)) < speed)
        for (int axis = 0; axis < 3; ++axis)
            jiggleVel[axis] += k * 0.002f * speed * Dice().Between(-speed, speed);
    const float spring = 0.4f * k - 0.5f, damping = Mix(0.95f, 0.995f, k);
    const Vec3 rate = jiggleVel + spring * jiggle;
    jiggle = (jiggle + rate) * damping;
    jiggleVel = rate * damping;
    detatchableMesh->turn = meshRotation + jiggle + k * damageAngles;
}

void Wing::Attach() {
    detached = false;
    detatchableMesh->MoveTo(*meshParent);
    Loosen(false);
    detatchableMesh->at = meshPosition;
    detatchableMesh->turn = meshRotation;
}

Ref<Body> Wing::ApplyDamage(float more) {
    damage += more;
    damageReport += more;
    if (damage < Lost || detached || !detatchableMesh)
        return {};
    detached = true;
    ++vehicle->bodyFailures;
    Object& mesh = *detatchableMesh;
    const Pose pose = WorldPose(mesh);
    mesh.MoveTo(Owner().InWorld().Scene());
    SetWorldPose(mesh, pose);
    Loosen(true);
    const Ref<Body> body = mesh.Get<Body>();
    if (body) {
        body->mass = 10;
        body->SetVelocity(rigid->VelocityAt(pose.position));
        body->SetSpin(rigid->Spin());
    }
    return body;
}

void Wing::HandleImpact(float impact, Vec3, Vec3 force, Vec3 position) {
    const auto event = WorldEvent::Current();
    if (!event || !event->enableDamage)
        return;
    if (const auto loose = ApplyDamage(impactDamage.At(impact * Perks::PerkRegistry::collisionDamageMod)))
        loose->AddImpulseAt(force, position);
    ApplyJiggle(glm::length(force) * 0.1f);
}

void Wing::ApplyJiggle(float force) {
    force = std::abs(force);
    ApplyDamage(force * 0.005f * Clamp01((damage - 40) / 60));
    for (int axis = 0; axis < 3; ++axis)
        jiggleVel[axis] += 0.1f * Dice().Between(-force, force);
}

void Wing::Retrieve(const Floats& buffer, std::size_t& offset) {
    damage = buffer[offset++]; // the next step puts the mesh back when it had come off
}
