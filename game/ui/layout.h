// Small help for canvases and animators.
#pragma once
#include "engine/animation/animator.h"
#include "engine/canvas/scroll.h"

namespace MyExtensions {

// Puts a part of the list at the list's upper left corner, as far as the list goes.
void BringChildIntoView(ScrollView& view, const Rect& child);

struct Area {
    Vec2 low, size;
};
Area TransformRectFromTo(const Rect& from, const Rect& to); // where it lies in the other's own space

// Where the needle of a gauge stands for 0 to 1.
constexpr Vec2 HappinessNeedleAnchor(float amount) {
    return {amount * 0.956f + 0.022f, 1};
}

// Tells the animator only what it has not been told yet.
inline void SetCachedBool(Animator& animator, std::string_view name, bool value, bool& cached) {
    if (value != cached)
        animator.SetFlag(name, cached = value);
}

// The number of a parameter; 0 when there is none of that name.
inline int GetParameterIndex(const Animator& animator, std::string_view name) {
    return std::max(animator.Parameter(name), 0);
}

// These do nothing on one that is off or hidden.
inline void PlayIfActive(Animator& animator, std::string_view state) {
    if (animator.Running())
        animator.Play(state);
}
inline void SetBoolIfActive(Animator& animator, std::string_view name, bool value) {
    if (animator.Running())
        animator.SetFlag(name, value);
}
inline void SetLayerWeightIfActive(Animator& animator, int layer, float weight) {
    if (animator.Running())
        animator.SetWeight(layer, weight);
}

} // namespace MyExtensions
