// A wheel on a spring with slip curves. It stands on whatever is below its object, and moves the body above
// it. All fields may be changed while driving.
#pragma once
#include "engine/scene/pose.h"

class Body;
class Collider;

// Grip by slip: rises to the peak, falls to the end value, and stays there. Times the load it is a force.
struct SlipCurve {
    float extremumSlip = 0.2f, extremumValue = 1, asymptoteSlip = 0.8f, asymptoteValue = 1, stiffness = 1;
    bool operator==(const SlipCurve&) const = default;
    static void Describe(Type<SlipCurve>& type);
};

struct WheelSpring {
    float spring = 4500, damper = 200;
    float targetPosition = 0.5f; // share of the way that is pressed in at rest
    static void Describe(Type<WheelSpring>& type);
};

struct GroundHit {
    Ref<Collider> collider;
    Vec3 point{0}, normal{0, 1, 0};
    Vec3 forwardDirection{0, 0, 1}, sidewaysDirection{1, 0, 0}; // of the wheel, along the ground
    float force = 0;                                            // with which the wheel stands on it
    float forwardSlip = 0, sidewaysSlip = 0;
    int triangle = -1; // of a mesh
};

// All that a wheel carries from step to step.
struct WheelState {
    float turning = 0; // radians a second
    float turned = 0;  // radians
    float compression = 0;
    bool grounded = false, held = false;
    Vec3 anchor{0}; // where it stood when it came to rest
    GroundHit hit;
};

class Wheel : public Component {
public:
    float mass = 2, radius = 0.48f, dampingRate = 0.05f;
    float suspensionDistance = 0.3f;
    Vec3 centre{0}; // of the wheel when it is pressed in all the way, on its object
    WheelSpring suspensionSpring;
    float forceAppPointDistance = 0.27f; // the tyre's forces act so far above the ground
    SlipCurve forwardFriction, sidewaysFriction;
    int layers = -1; // that it can stand on, a bit each

    float motorTorque = 0, brakeTorque = 0; // a brake may be endless
    float steerAngle = 0;                   // degrees, positive to the right

    float Rpm() const { return state.turning * 9.549297f; }
    const GroundHit* GetGroundHit() const { return state.grounded ? &state.hit : nullptr; }
    Pose ModelPose() const; // of the wheel's middle, steered and turned
    // The same, as seen from its object; in a picture a share of the way from the last step but one.
    Pose LocalModelPose(float share = 1) const;
    Ref<Body> GetBody() const { return body; }

    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<Wheel>& type);

private:
    friend struct Simulation;
    friend struct WheelWork;
    friend class Body;
    friend class Physics;
    void BeginStep();
    Ref<Body> body;
    Pose onBody;          // of the object, as seen from the body's
    float sprungMass = 0; // the share of the body's mass that rests on it

    WheelState state;
    float steered = 0; // in the last step
    struct {
        float compression = 0, steered = 0;
    } before; // as the last step found it
};
