// The body: its weight, the air that holds it back, and the two wings that press it down.
#pragma once
#include "engine/physics/body.h"
#include "game/car/parts/part.h"

class Chassis : public CarPart {
public:
    float mass = 900;
    Vec3 dragCoefficient{8, 3, 0.44f}; // along the own axes
    bool broken = false, worn = false;
    float damage = 0, damageReport = 0, puffSparks = -1000;

    void ForceFixedUpdate();
    void Upgrade(const Chassis& to, int accelerationLevel, int aeroLevel);
    static void Describe(Type<Chassis>& type);
};

class Wing : public CarPart, public ISnapshot {
public:
    static constexpr float Lost = 105; // damage at which it falls off

    bool isFront = false;
    Curve efficacy;     // by damage
    Curve impactDamage; // by the force of a hit
    Ref<Object> detatchableMesh;
    Vec3 drag{0};
    float lift = 0; // below 0 it presses down
    float liftModifier = 1, speedToLiftModifier = 0;
    float originalLift = 0;
    Vec3 originalDrag{0};
    float downforce = 0;
    Vec3 worldForce{0};
    Ref<Body> rigid; // the car's
    float damage = 0, damageReport = 0;
    float downforceProportion = 1, tyreFrictionProportion = 0, damageRelatedEfficacy = 1;

    void HandleImpact(float impact, Vec3 drag, Vec3 force, Vec3 position);
    void ApplyJiggle(float force);
    void Upgrade(const Wing& to, int aeroLevel);

    void Store(Floats& buffer, std::size_t& offset) override { buffer[offset++] = damage; }
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnStep() override;
    static void Describe(Type<Wing>& type);

private:
    Ref<Body> ApplyDamage(float more); // of the mesh, when it has just come off
    void Attach();
    void Loosen(bool loose);
    void Sway();

    Vec3 meshPosition{0}, meshRotation{0}, jiggle{0}, jiggleVel{0}, damageAngles{0};
    Ref<Object> meshParent;
    bool detached = false;
};
