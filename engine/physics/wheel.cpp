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

Pose Wheel::LocalModelPose() const {
    const glm::quat steered = Rotation({0, steerAngle, 0}),
                    rolled = Rotation({glm::degrees(state.turned), 0, 0});
    return {centre - Vec3(0, suspensionDistance - state.compression, 0), steered * rolled};
}

Pose Wheel::ModelPose() const {
    return (body ? body->GetPose() * onBody : WorldPose(Owner())) * LocalModelPose();
}
