#include "game/ui/layout.h"

MyExtensions::Area MyExtensions::TransformRectFromTo(const Rect& from, const Rect& to) {
    const Vec2 low = to.ToLocal(Vec2(from.ToScreen() * Vec3(0, 0, 1)));
    return {low, to.ToLocal(Vec2(from.ToScreen() * Vec3(from.Size(), 1))) - low};
}

// A list hangs from its upper edge, and moves up as it is scrolled; a sideways one moves to the left.
void MyExtensions::BringChildIntoView(ScrollView& view, const Rect& child) {
    const Ref<Rect> window = view.Owner().Get<Rect>();
    const Area list = TransformRectFromTo(*view.content, *window), part = TransformRectFromTo(child, *window);
    const Vec2 room = glm::max(list.size - window->Size(), Vec2(0));
    const float down = (list.low.y + list.size.y) - (part.low.y + part.size.y);
    const float right = part.low.x - list.low.x;
    if (view.sideways)
        view.content->shift.x = -std::min(right, room.x);
    else
        view.content->shift.y = std::min(down, room.y);
}
