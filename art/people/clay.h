// Soft shapes. A formula tells how far a place lies from a surface, below 0 inside; forms flow into each
// other, and a net of triangles is laid over what comes out.
#pragma once
#include "art/kit/base.h"

namespace art {
inline float Egg(Vec3 place, Vec3 middle, Vec3 half) {
    const Vec3 from = (place - middle) / half;
    const float far = length(from), steep = length(from / half);
    return steep < 1e-4f ? -std::min({half.x, half.y, half.z}) : far * (far - 1) / steep;
}
inline float Bar(Vec3 place, Vec3 a, Vec3 b, float thick, float thickEnd) { // round at both ends
    const Vec3 along = b - a;
    const float share = clamp(dot(place - a, along) / dot(along, along), 0.0f, 1.0f);
    return distance(place, a + along * share) - mix(thick, thickEnd, share);
}
inline float Box(Vec3 place, Vec3 middle, Vec3 half, float round) {
    const Vec3 out = abs(place - middle) - half + round;
    return length(max(out, Vec3(0))) + std::min(std::max({out.x, out.y, out.z}), 0.0f) - round;
}
inline float Ring(Vec3 place, Vec3 middle, float wide, float thick) { // lies flat
    const Vec3 from = place - middle;
    return length(Vec2(length(Vec2(from.x, from.z)) - wide, from.y)) - thick;
}
// Both, with a fillet as wide as `soft`.
inline float Join(float a, float b, float soft) {
    const float near = std::max(soft - abs(a - b), 0.0f) / soft;
    return std::min(a, b) - near * near * soft * 0.25f;
}
inline float Cut(float a, float away, float soft = 0.03f) {
    return -Join(-a, away, soft);
}
inline float Meet(float a, float b, float soft = 0.03f) { // what lies in both
    return -Join(-a, -b, soft);
}
inline float Shell(float a, float thick) {
    return abs(a) - thick;
}
inline Vec3 BothSides(Vec3 place) { // for what is the same left and right
    return {abs(place.x), place.y, place.z};
}

using Form = std::function<float(Vec3)>;
struct Room {
    Vec3 low, high; // where the form lies
    float cell;     // how far the net's knots are apart
};
// Adds a net over a form to a mesh; `paint` colours its knots.
void AddClay(Mesh& mesh, const Room& room, const Form& form,
             const std::function<PatchPoint(Vec3)>& paint = {});
// What follows is too thin for a line around it.
inline void EndLine(Mesh& mesh) {
    if (mesh.parts.empty())
        mesh.parts.push_back(mesh.corners.size());
}
// Where a line from the front first meets a form; its z is `none` when it passes by.
Vec3 OnFront(const Form& form, Vec2 at, float none = 0);
} // namespace art
