#include "engine/canvas/touch.h"
#include "engine/scene/world.h"

// By index: whoever is told may add and switch whatever it likes.
bool Tell(Object& object, Gesture gesture, Touch& touch) {
    bool took = false;
    for (std::size_t i = 0; i < object.Components().size(); ++i) {
        Component& component = *object.Components()[i];
        if (component.Running() && component.Info().Is(typeOf<Touchable>))
            object.InWorld().Guard(component, "touch", [&] {
                took = static_cast<Touchable&>(component).Feel(gesture, touch) || took;
            });
    }
    return took;
}

Object* TellUp(Object& object, Gesture gesture, Touch& touch) {
    for (Ref<Object> each = object; each; each = each->Parent())
        if (Tell(*each, gesture, touch))
            return each.Get();
    return nullptr;
}

namespace {
constexpr Event TouchEvents::*Calls[] = {
    &TouchEvents::onEnter,   &TouchEvents::onExit,    &TouchEvents::onDown,      &TouchEvents::onUp,
    &TouchEvents::onClick,   &TouchEvents::onMayDrag, &TouchEvents::onBeginDrag, &TouchEvents::onDrag,
    &TouchEvents::onEndDrag, &TouchEvents::onScroll,  &TouchEvents::onSubmit,    &TouchEvents::onSelect,
    &TouchEvents::onDeselect};
constexpr const char* Names[] = {"onEnter",   "onExit",      "onDown",    "onUp",      "onClick",
                                 "onMayDrag", "onBeginDrag", "onDrag",    "onEndDrag", "onScroll",
                                 "onSubmit",  "onSelect",    "onDeselect"};
} // namespace

void TouchEvents::Describe(Type<TouchEvents>& type) {
    type.base<Touchable>();
    for (std::size_t i = 0; i < std::size(Calls); ++i)
        type.field(Names[i], Calls[i]);
}

bool TouchEvents::Feel(Gesture gesture, Touch& touch) {
    constexpr float Slack = 8; // pixels that a press may wander before it is a drag
    const Event& calls = this->*Calls[static_cast<std::size_t>(gesture)];
    const bool drags = !onBeginDrag.empty() || !onDrag.empty() || !onEndDrag.empty();
    if (gesture == Gesture::BeginDrag && (!drags || glm::distance(touch.at, touch.start) <= Slack))
        return false;
    calls.Fire();
    if (gesture == Gesture::Down && !onClick.empty()) // a click begins with it
        return true;
    return !calls.empty() || (gesture == Gesture::BeginDrag && drags);
}
