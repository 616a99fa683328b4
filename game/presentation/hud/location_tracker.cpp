#include "game/presentation/hud/location_tracker.h"
#include "engine/stage/camera.h"
#include <cmath>

void LocationTracker::Describe(Type<LocationTracker>& type) {
    type.order(20); // after the cameras
    type.field("target", &LocationTracker::target).field("trackFrom", &LocationTracker::trackFrom);
    type.field("window", &LocationTracker::window).field("offset", &LocationTracker::offset);
    type.field("hides", &LocationTracker::hides)
        .field("farthest", &LocationTracker::farthest)
        .field("radius", &LocationTracker::radius);
    type.field("pointAt", &LocationTracker::pointAt).field("borderProp", &LocationTracker::borderProp);
    type.field("clampToProp", &LocationTracker::clampToProp);
}

void LocationTracker::OnCreated() {
    rt = Owner().Get<Rect>();
}

void LocationTracker::OnStarted() {
    Follow(); // it must not be seen anywhere else first
}

namespace {
// Moves a point on its way from the middle to the edge, when it lies outside or behind the viewer; answers
// whether it does.
bool PutAtEdge(Vec2& point, Vec2 half, bool behind) {
    if (behind && point == Vec2(0))
        point.y = -1;
    const Vec2 over = glm::abs(point) / glm::max(half, Vec2(1));
    const float most = std::max(over.x, over.y);
    if (most <= 1 && !behind)
        return false;
    point = glm::clamp(point / most, -half, half);
    return true;
}
} // namespace

void LocationTracker::Follow() {
    hadTarget = hadTarget || target;
    if (!target) {
        if (hadTarget)
            Owner().Destroy();
        return;
    }
    if (!trackFrom || !rt)
        return;
    const glm::vec4 view(trackFrom->Area());
    const Vec2 low = Vec2(view) + clampToProp.corner * Vec2(view.z, view.w),
               size = clampToProp.extent * Vec2(view.z, view.w);
    const float border = borderProp * size.y;
    const Vec2 middle = low + size / 2.0f, half = glm::max(size / 2.0f - border, Vec2(0));

    // What lies behind the camera is pulled before it, so that it has a place on the screen.
    const Pose eye = WorldPose(trackFrom->Owner());
    Vec3 place = WorldPose(*target).position + offset;
    distInFrontOfCamera = glm::dot(eye.Forward(), place - eye.position) - 1;
    if (distInFrontOfCamera < 0)
        place -= eye.Forward() * distInFrontOfCamera;
    const Vec2 seen(trackFrom->ToScreen(place));
    Vec2 inside = seen - middle;
    offScreen = PutAtEdge(inside, half, distInFrontOfCamera < 0) &&
                !(radius > 0 && Peeps(eye, WorldPose(*target).position + offset));
    trackedPos = middle + inside;
    if (hides)
        rt->alpha = offScreen || (farthest > 0 && distInFrontOfCamera > farthest) ? 0 : 1;

    Place(trackedPos);
    if (!pointAt)
        return;
    const Vec2 way = seen - trackedPos;
    Owner().turn.z = offScreen ? glm::degrees(std::atan2(way.y, way.x)) : -90;
}

void LocationTracker::Place(Vec2 pixels) {
    const Ref<Object> above = Owner().Parent();
    const Ref<Rect> room = window ? window : above ? above->Get<Rect>() : Ref<Rect>();
    if (!room)
        return;
    const Vec2 free = room->Size() * glm::mix(rt->hold.low, rt->hold.high, rt->hold.pivot);
    rt->position = room->ToLocal(pixels) - free;
}

// Whether the side of the target that is closest to what the camera looks at is in the picture.
bool LocationTracker::Peeps(const Pose& eye, Vec3 place) const {
    constexpr float Ahead = 8;
    const Vec3 way = eye.position + eye.Forward() * Ahead - place;
    place += way * std::min(radius / std::max(glm::length(way), 0.01f), 1.0f);
    if (glm::dot(eye.Forward(), place - eye.position) < 0.1f)
        return false;
    const glm::vec4 view(trackFrom->Area());
    const Vec2 there = (Vec2(trackFrom->ToScreen(place)) - Vec2(view)) / Vec2(view.z, view.w);
    return glm::clamp(there, 0.0f, 1.0f) == there;
}
