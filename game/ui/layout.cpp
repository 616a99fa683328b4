#include "game/ui/layout.h"

MyExtensions::Area MyExtensions::TransformRectFromTo(const Rect& from, const Rect& to) {
    const Vec2 low = to.ToLocal(Vec2(from.ToScreen() * Vec3(0, 0, 1)));
    return {low, to.ToLocal(Vec2(from.ToScreen() * Vec3(from.Size(), 1))) - low};
}

void MyExtensions::BringChildIntoView(ScrollView& view, const Rect& child) {
    child.Rebuild();
    const Ref<Rect> window = view.Owner().Get<Rect>();
    const Area list = TransformRectFromTo(*view.content, *window), part = TransformRectFromTo(child, *window);
    const Vec2 free = view.Free();
    const float down = (list.low.y + list.size.y) - (part.low.y + part.size.y);
    const float right = part.low.x - list.low.x;
    view.SetPosition({free.x > 0 ? std::min(right / free.x, 1.0f) : 0,
                      free.y > 0 ? 1 - std::min(down / free.y, 1.0f) : 1});
}
