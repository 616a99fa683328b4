#include "game/presentation/doubles.h"
#include "engine/scene/pose.h"
#include "engine/scene/search.h"
#include "engine/stage/camera.h"
#include "engine/stage/stage.h"
#include "game/car/parts/engine.h"
#include "game/car/vehicle.h"
#include "game/race/racing_context.h"
#include <cmath>

void TrackTransform::Describe(Type<TrackTransform>& type) {
    type.field("target", &TrackTransform::target);
}

void TrackTransform::OnLate() {
    if (target)
        SetWorldPose(Owner(), WorldPose(*target));
}

void RotationOffset::Describe(Type<RotationOffset>& type) {
    type.field("target", &RotationOffset::target).field("offset", &RotationOffset::offset);
}

void RotationOffset::OnLate() {
    if (target)
        Owner().turn = target->turn + offset;
}

void LockToActive::Describe(Type<LockToActive>& type) {
    type.field("targets", &LockToActive::targets);
}

void LockToActive::OnLate() {
    // The order of the list is the order of preference. If none is active, the object stays where
    // it last was.
    const auto there =
        std::ranges::find_if(targets, [](const Ref<Object>& one) { return one && one->Active(); });
    if (there != targets.end())
        SetWorldPose(Owner(), WorldPose(**there));
}

void BillboardReference::Describe(Type<BillboardReference>& type) {
    type.field("referenceTransform", &BillboardReference::referenceTransform);
}

void BillboardReference::OnCreated() {
    inputOrientation = WorldPose(Owner()).rotation;
    if (const Ref<Camera> main = Owner().InWorld().Use<Stage>().MainCamera(); main && !referenceTransform)
        referenceTransform = main->Owner();
}

void BillboardReference::OnLate() {
    // The reference stands on the left, so the original orientation is taken as lying within the
    // reference's frame.
    if (referenceTransform)
        outputOrientation = WorldPose(*referenceTransform).rotation * inputOrientation;
}

void RemoteCarTracker::Describe(Type<RemoteCarTracker>& type) {
    type.field("velocity", &RemoteCarTracker::velocity).field("position", &RemoteCarTracker::position);
    type.field("accelerationIntent", &RemoteCarTracker::accelerationIntent);
    type.field("steeringIntent", &RemoteCarTracker::steeringIntent);
}

void RemoteCarTracker::OnStep() {
    const Ref<Vehicle> car = InParents<Vehicle>(Owner());
    if (!car || !car->rigid || !car->control)
        return;
    const Pose pose = car->rigid->GetPose();
    position = pose.position;
    rotation = pose.rotation;
    velocity = car->rigid->Velocity();
    accelerationIntent = car->control->accelerationIntent;
    steeringIntent = car->control->steer;
}

// ---- an old friend ----

void ArcadeCar::Describe(Type<ArcadeCar>& type) {
    type.order(20); // after the cameras
    type.field("sourceRenderers", &ArcadeCar::sourceRenderers);
    type.field("referenceCam", &ArcadeCar::referenceCam).field("offset", &ArcadeCar::offset);
}

void ArcadeCar::OnStarted() {
    for (const Ref<Shape>& source : sourceRenderers) {
        // The copy takes over pose, mesh and the shared entry of each part. Only the Shape of the
        // source is switched off, not its object, so whatever else is on that goes on working.
        Object& copy = Owner().AddChild(source->Owner().GetName());
        SetWorldPose(copy, WorldPose(source->Owner()));
        Shape& shape = copy.Add<Shape>();
        shape.SetMesh(source->GetMesh());
        for (std::size_t part = 0; part < source->Parts(); ++part)
            shape.SetShared(part, source->Shared(part));
        source->Switch(false);
    }
}

Vec3 ArcadeCar::Snapped(Vec3 turn) {
    // 94 gives floor(9.9) * 10 = 90, 95 gives 100, and -5 gives 0.
    return glm::floor((turn + 5.0f) / 10.0f) * 10.0f;
}

void ArcadeCar::OnLate() {
    // Looked up only while there is no camera; one that was found is kept, even if the player
    // changes to another.
    if (!referenceCam && RacingContextManager::inst)
        referenceCam = RacingContextManager::inst->SinglePlayer()->activeCam;
    if (!referenceCam)
        return;
    const Pose eye = WorldPose(referenceCam->Owner()), own = WorldPose(Owner());
    // With offset it is the place of this object as seen from the camera, otherwise the camera's
    // forward direction. The height is dropped below so that the car stays upright.
    const Vec3 way = offset ? eye.ToLocal(own.position) : eye.Forward();
    SetWorldPose(Owner(), {own.position, LookAlong({way.x, 0, way.z})});
    // The turn within the parent must be read after facing along the way, since that is what gets
    // snapped. Taking the snapped part off again leaves the car turned against the way by a
    // multiple of 10 degrees. With a parent at 30 and a way at 124 the turn is 94 and the side 90,
    // so the car ends at 34, which is 90 from the way.
    const glm::quat side = Rotation(Snapped(Owner().turn));
    SetWorldPose(Owner(), {own.position, glm::conjugate(side) * WorldPose(Owner()).rotation});
}

// ---- set-ups ----

void CarTweener::Describe(Type<CarTweener>& type) {
    type.field("lowerBound", &CarTweener::lowerBound).field("upperBound", &CarTweener::upperBound);
    type.field("tween", &CarTweener::tween).field("calculate", &CarTweener::calculate);
    type.operation("Tween", &CarTweener::Tween);
}

void CarTweener::Tween() {
    const Ref<Engine> engine = Owner().Get<Engine>();
    if (!engine || !lowerBound || !upperBound)
        return;
    // Only these three values are written; the rest of the engine stays. A torqueCurveScale
    // between 1 and 1.2 becomes 1.05 at a tween of 0.25, and a tween beyond 0 to 1 counts as the
    // nearer end.
    for (float Engine::*value : {&Engine::torqueCurveScale, &Engine::consumption, &Engine::mass})
        *engine.*value = Mix(*lowerBound.*value, *upperBound.*value, Clamp01(tween));
}

void CarTweener::OnFrame() {
    // The request is cleared as it is read, so each one is worked out once.
    if (std::exchange(calculate, false))
        Tween();
}
