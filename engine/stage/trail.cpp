#include "engine/stage/trail.h"
#include "engine/scene/pose.h"
#include "engine/stage/stage.h"

namespace {
constexpr std::size_t Most = 500; // points
}

void Trail::Move(float seconds) {
    for (Point& point : points)
        point.age += seconds;
    std::size_t gone = 0;
    while (gone < points.size() && (points[gone].age >= life || points.size() - gone > Most))
        ++gone;
    points.erase(points.begin(), points.begin() + static_cast<std::ptrdiff_t>(gone));
    if (!emitting || seconds <= 0)
        return;
    // The youngest point rides on the object until it is far enough from the one before.
    const Vec3 here = WorldPose(Owner()).position;
    if (points.size() < 2 || glm::distance(points[points.size() - 2].place, points.back().place) >= closest)
        points.push_back({here});
    else
        points.back() = {here};
}

void Trail::OnEnabled() {
    points.reserve(Most + 1);
    Enter(Owner().InWorld().Use<Stage>().trails, this);
}

void Trail::OnDisabled() {
    Leave(Owner().InWorld().Use<Stage>().trails, this);
    Clear();
}

void Trail::Describe(Type<Trail>& type) {
    type.field("emitting", &Trail::emitting).field("life", &Trail::life).field("width", &Trail::width);
    type.field("closest", &Trail::closest).field("glows", &Trail::glows);
    type.field("widthOverLife", &Trail::widthOverLife).field("colour", &Trail::colour);
    type.operation("Clear", &Trail::Clear);
}
