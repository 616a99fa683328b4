// Things that stand where another one is, or look like it.
#pragma once
#include "engine/stage/shape.h"
#include <glm/gtc/quaternion.hpp>

class Camera;
class Engine;

class TrackTransform : public Component {
public:
    Ref<Object> target;
    void OnLate() override;
    static void Describe(Type<TrackTransform>& type);
};

// Turned as another one within its parent, and a little further.
class RotationOffset : public Component {
public:
    Ref<Object> target;
    Vec3 offset{0}; // degrees
    void OnLate() override;
    static void Describe(Type<RotationOffset>& type);
};

// Where the first of several stands that is there.
class LockToActive : public Component {
public:
    List<Ref<Object>> targets;
    void OnLate() override;
    static void Describe(Type<LockToActive>& type);
};

// How far a thing is turned that faces a camera, or whatever else stands there.
class BillboardReference : public Component {
public:
    Ref<Object> referenceTransform;         // none: the main camera
    glm::quat inputOrientation{1, 0, 0, 0}; // as it stood when it was made
    glm::quat outputOrientation{1, 0, 0, 0};
    void OnCreated() override;
    void OnLate() override;
    static void Describe(Type<BillboardReference>& type);
};

// Below a car: what that does just now, as a machine far away would have to know it.
class RemoteCarTracker : public Component {
public:
    Vec3 velocity{0}, position{0};
    glm::quat rotation{1, 0, 0, 0};
    float accelerationIntent = 0, steeringIntent = 0; // what its driver wants
    void OnStep() override;
    static void Describe(Type<RemoteCarTracker>& type);
};

// A car that always shows the camera one of 36 sides, as in games of old. What it is made of is hidden.
class ArcadeCar : public Component {
public:
    List<Ref<Shape>> sourceRenderers;
    Ref<Camera> referenceCam; // none: the first player's
    bool offset = false;      // turned by where it stands in the picture, not by where the camera looks

    static Vec3 Snapped(Vec3 turn); // to steps of 10 degrees, halves upwards
    void OnStarted() override;
    void OnLate() override;
    static void Describe(Type<ArcadeCar>& type);
};

// An engine between two others: 0 is as the first, 1 as the second.
class CarTweener : public Component {
public:
    Ref<Engine> lowerBound, upperBound;
    float tween = 0;
    bool calculate = false; // do it with the next frame
    void Tween();
    void OnFrame() override;
    static void Describe(Type<CarTweener>& type);
};
