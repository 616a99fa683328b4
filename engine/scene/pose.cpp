/*
 * Converts between angles and quaternions, and finds an object's place in the world by climbing
 * its parents. Rotation and Turn must agree on the order of axes, since SetWorldPose reads the
 * parents through the one and writes the object through the other.
 */
#include "engine/scene/pose.h"
#include <algorithm>
#include <cmath>

glm::quat Rotation(Vec3 turn) {
    if (turn == Vec3(0)) // most objects only hold others together
        return {1, 0, 0, 0};
    const Vec3 half = glm::radians(turn) * 0.5f;
    const glm::quat x(std::cos(half.x), std::sin(half.x), 0, 0), y(std::cos(half.y), 0, std::sin(half.y), 0),
        z(std::cos(half.z), 0, 0, std::sin(half.z));
    return y * x * z;
}

Vec3 Turn(const glm::quat& rotation) {
    const glm::mat3 axes = glm::mat3_cast(rotation);
    // Rounding can carry this just past 1, where asin gives NaN.
    const float sine = std::clamp(-axes[2].y, -1.0f, 1.0f);
    // Here the cosine of the pitch is almost 0, so the atan2 calls below would divide noise.
    if (std::abs(sine) > 0.99999f) // nose straight up or down: all of the rest is yaw
        return glm::degrees(Vec3(std::asin(sine), std::atan2(-axes[0].z, axes[0].x), 0));
    return glm::degrees(
        Vec3(std::asin(sine), std::atan2(axes[2].x, axes[2].z), std::atan2(axes[0].y, axes[1].y)));
}

glm::quat LookAlong(Vec3 forward, Vec3 up) {
    const float length = glm::length(forward);
    // Negated so that a NaN length ends here too.
    if (!(length > 0.00001f))
        return {1, 0, 0, 0};
    forward /= length;
    Vec3 right = glm::cross(up, forward);
    if (glm::dot(right, right) < 1e-10f) // straight up or down
        right = glm::cross(Vec3(0, 0, forward.y > 0 ? -1 : 1), forward);
    right = glm::normalize(right);
    return glm::normalize(glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward)));
}

Pose WorldPose(const Object& object) {
    Pose pose{object.at, Rotation(object.turn)};
    // Scale, turn, then shift at each parent: (1, 0, 0) under scale 2, turned 90 about y, at (0,
    // 0, 5) becomes (0, 0, 3).
    for (const Object* above = object.Parent().Get(); above; above = above->Parent().Get()) {
        pose.position = above->scale * pose.position;
        if (above->turn != Vec3(0)) {
            const glm::quat turned = Rotation(above->turn);
            pose.position = turned * pose.position;
            pose.rotation = turned * pose.rotation;
        }
        pose.position += above->at;
    }
    return pose;
}

void SetWorldPose(Object& object, const Pose& pose) {
    const Object* parent = object.Parent().Get();
    const Pose around = parent ? WorldPose(*parent) : Pose();
    // A Pose holds no scale, so the parents' scales are gathered separately.
    Vec3 scale(1);
    for (const Object* above = parent; above; above = above->Parent().Get())
        scale *= above->scale;
    object.at = around.ToLocal(pose.position) / scale;
    object.turn = Turn(glm::conjugate(around.rotation) * pose.rotation);
}
