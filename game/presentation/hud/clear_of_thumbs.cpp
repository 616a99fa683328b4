#include "game/presentation/hud/clear_of_thumbs.h"
#include "game/input/touch.h"
#include <utility>

void ClearOfThumbs::Describe(Type<ClearOfThumbs>& type) {
    type.field("hold", &ClearOfThumbs::hold).field("position", &ClearOfThumbs::position);
    type.field("size", &ClearOfThumbs::size);
}

void ClearOfThumbs::OnFrame() {
    const bool thumbs = TouchModes::inUse;
    const Ref<Rect> rect = Owner().Get<Rect>();
    if (!rect || std::exchange(moved, thumbs) == thumbs)
        return;
    if (thumbs)
        other = {rect->hold, rect->position, Owner().scale.x};
    const Place now = thumbs ? Place{hold, position, size} : other;
    rect->hold = now.hold;
    rect->position = now.position;
    Owner().scale = Vec3(now.size);
}
