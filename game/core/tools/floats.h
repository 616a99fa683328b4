// Values in a flat list of floats: each is written or read at the offset, which moves on behind it.
#pragma once
#include "engine/base/fault.h"
#include "engine/base/values.h"
#include <concepts>
#include <glm/gtc/quaternion.hpp>

namespace MyExtensions {

using Floats = List<float>;

// Not for what merely converts to a bool.
template <std::same_as<bool> Bool> void Push(Floats& buffer, std::size_t& offset, Bool value) {
    buffer[offset++] = value ? 1.0f : 0.0f;
}
inline bool PullBool(const Floats& buffer, std::size_t& offset) {
    return buffer[offset++] == 1.0f;
}

inline void Push(Floats& buffer, std::size_t& offset, const Vec3& value) {
    for (int i = 0; i < 3; ++i)
        buffer[offset++] = value[i];
}
inline Vec3 PullVector3(const Floats& buffer, std::size_t& offset) {
    Vec3 value;
    for (int i = 0; i < 3; ++i)
        value[i] = buffer[offset++];
    return value;
}

inline void Push(Floats& buffer, std::size_t& offset, const glm::quat& value) {
    for (float part : {value.x, value.y, value.z, value.w})
        buffer[offset++] = part;
}
inline glm::quat PullQuat(const Floats& buffer, std::size_t& offset) {
    glm::quat value;
    for (float* part : {&value.x, &value.y, &value.z, &value.w})
        *part = buffer[offset++];
    return value;
}

} // namespace MyExtensions
