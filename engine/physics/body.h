// What moves by forces: an object with a mass. Its colliders and wheels are on it and below it.
//
// A car on the road is an object with a Body and a BoxCollider and four objects with a Wheel below it;
// tests/engine/physics/car.h puts one together.
#pragma once
#include "engine/scene/pose.h"

struct Solid;

class Body : public Component {
public:
    float mass = 1;
    float drag = 0, angularDrag = 0.05f; // share of the speed lost in a second; endless stops it
    Vec3 centreOfMass{0};                // on the object
    bool kinematic = false;              // follows its object; nothing pushes it
    bool weightless = false;

    Vec3 Velocity() const { return velocity; }
    Vec3 Spin() const { return spin; } // radians a second
    Vec3 VelocityAt(Vec3 point) const;
    void SetVelocity(Vec3 value);
    void SetSpin(Vec3 value);

    // Of the object in the world, after the last step. Pictures show it a little earlier, between two steps:
    // from the late calls on the object itself stands there, and what shall move with it asks that one.
    Pose GetPose() const;
    // Moves body and object together. The object may be moved on its own too: the next step follows it.
    // Nobody sees it on the way.
    void Teleport(const Pose& pose);
    void RollWheels(); // turns them as fast as the road goes by, after the velocity was set

    void AddForce(Vec3 force);               // acts during the next step
    void AddForceAt(Vec3 force, Vec3 point); // a point in the world
    void AddImpulse(Vec3 impulse);           // changes the velocity at once
    void AddImpulseAt(Vec3 impulse, Vec3 point);

    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<Body>& type);

private:
    friend struct Simulation;
    friend class Physics;
    bool Refuse(std::initializer_list<Vec3> values, const char* what);
    Vec3 CentreInWorld() const { return GetPose().ToWorld(centreOfMass); }
    void Put(const Pose& pose);
    void EndStep();
    void ShowBetween(float share); // of the way from the last step but one to the last
    void ShowNoMore();

    Solid* solid = nullptr; // there while it is enabled
    Vec3 velocity{0}, spin{0}, force{0}, torque{0};
    Pose pose;                   // of the object, after the last step
    Vec3 lastAt{0}, lastTurn{0}; // of the object, as the last step left them
    struct Stand {
        Vec3 at{0}, turn{0};
        bool operator==(const Stand&) const = default;
    };
    Stand Standing() const { return {Owner().at, Owner().turn}; }
    void LetStand(const Stand& stand);
    Stand from, to; // of the object, after the last two steps
    bool between = false, complained = false;
};
