#include "engine/physics/wheel.h"
#include "engine/physics/simulation.h"
#include "engine/scene/world.h"

void SlipCurve::Describe(Type<SlipCurve>& type) {
    type.field("extremumSlip", &SlipCurve::extremumSlip).field("extremumValue", &SlipCurve::extremumValue);
    type.field("asymptoteSlip", &SlipCurve::asymptoteSlip)
        .field("asymptoteValue", &SlipCurve::asymptoteValue);
    type.field("stiffness", &SlipCurve::stiffness);
}

void WheelSpring::Describe(Type<WheelSpring>& type) {
    type.field("spring", &WheelSpring::spring).field("damper", &WheelSpring::damper);
    type.field("targetPosition", &WheelSpring::targetPosition);
}

void Wheel::Describe(Type<Wheel>& type) {
    type.field("mass", &Wheel::mass)
        .field("radius", &Wheel::radius)
        .field("dampingRate", &Wheel::dampingRate);
    type.field("suspensionDistance", &Wheel::suspensionDistance).field("centre", &Wheel::centre);
    type.field("suspensionSpring", &Wheel::suspensionSpring);
    type.field("forceAppPointDistance", &Wheel::forceAppPointDistance);
    type.field("forwardFriction", &Wheel::forwardFriction)
        .field("sidewaysFriction", &Wheel::sidewaysFriction);
    type.field("layers", &Wheel::layers);
}

void Wheel::OnEnabled() {
    Owner().InWorld().Use<Physics>().simulation->Add(*this);
}

void Wheel::OnDisabled() {
    Owner().InWorld().Use<Physics>().simulation->Remove(*this);
}

void Wheel::BeginStep() {
    before = {state.compression, steered};
    steered = steerAngle;
}

Pose Wheel::LocalModelPose(float share) const {
    const float turned = state.turned - state.turning * static_cast<float>(Clock::Step) * (1 - share),
                pressed = glm::mix(before.compression, state.compression, share);
    const glm::quat steering = Rotation({0, glm::mix(before.steered, steerAngle, share), 0}),
                    rolled = Rotation({glm::degrees(turned), 0, 0});
    return {centre - Vec3(0, suspensionDistance - pressed, 0), steering * rolled};
}

Pose Wheel::ModelPose() const {
    return (body ? body->GetPose() * onBody : WorldPose(Owner())) * LocalModelPose();
}
