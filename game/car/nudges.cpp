#include "game/car/nudges.h"
#include "engine/scene/pose.h"
#include "game/car/environment.h"
#include "game/car/parts/track_distance_counter.h"

void NudgeTrackPosition::Describe(Type<NudgeTrackPosition>& type) {
    type.field("nudgeTo", &NudgeTrackPosition::nudgeTo);
}

void NudgeTrackPosition::OnTriggerEnter(Collider&, Collider& other) {
    constexpr float Behind = 512; // grains: from there on a car is in its next lap
    Ref<TrackDistanceCounter> counter;
    for (Ref<Object> object = other.Owner(); object && !counter; object = object->Parent())
        counter = object->Get<TrackDistanceCounter>();
    const auto length = static_cast<float>(MRC::Environment::inst->trackLength);
    if (!counter || length <= 0)
        return;
    float& driven = counter->racePosition.y;
    float mark = nudgeTo;
    while (mark < driven - Behind)
        mark += length;
    driven = std::max(driven, mark);
}

void FudgeWorldCollider::Describe(Type<FudgeWorldCollider>& type) {
    type.link("collider", &FudgeWorldCollider::collider, Link::Here);
}

void FudgeWorldCollider::OnStep() {
    constexpr float Steepest = 0.25f, Most = 0.5f; // units up for one along; units
    const float up = std::clamp(WorldPose(Owner()).Forward().y / Steepest, -1.0f, 1.0f);
    if (up == upness)
        return;
    upness = up;
    collider->centre.z = Most * up;
    collider->Changed();
}
