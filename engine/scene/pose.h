// Where something is in the world and how it is turned, without its size.
#pragma once
#include "engine/scene/object.h"
#include <glm/gtc/quaternion.hpp>

struct Pose {
    Vec3 position{0};
    glm::quat rotation{1, 0, 0, 0};

    Vec3 Right() const { return rotation * Vec3(1, 0, 0); }
    Vec3 Up() const { return rotation * Vec3(0, 1, 0); }
    Vec3 Forward() const { return rotation * Vec3(0, 0, 1); }
    Vec3 ToWorld(Vec3 local) const { return position + rotation * local; }
    Vec3 ToLocal(Vec3 world) const { return glm::conjugate(rotation) * (world - position); }
    bool operator==(const Pose&) const = default;
};
inline Pose operator*(const Pose& outer, const Pose& inner) {
    return {outer.ToWorld(inner.position), outer.rotation * inner.rotation};
}
inline Pose Inverse(const Pose& pose) {
    const glm::quat back = glm::conjugate(pose.rotation);
    return {back * -pose.position, back};
}

// Degrees about x, y and z as an object has them: turned about z first, then x, then y.
glm::quat Rotation(Vec3 turn);
Vec3 Turn(const glm::quat& rotation);
glm::quat LookAlong(Vec3 forward, Vec3 up = {0, 1, 0}); // no turn for a direction without length

Pose WorldPose(const Object& object);
void SetWorldPose(Object& object, const Pose& pose); // whatever its parents do
