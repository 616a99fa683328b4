#include "game/friends/picker.h"

void Picker::Describe(Type<Picker>& type) {
    type.base<Control>().field("upright", &Picker::upright);
    type.field("onLess", &Picker::onLess).field("onMore", &Picker::onMore);
    type.field("onDone", &Picker::onDone);
}

bool Picker::Step(Vec2 direction) {
    const float way = upright ? -direction.y : direction.x; // down leads on, as in a list
    if (way == 0 || !usable)
        return false;
    (way > 0 ? onMore : onLess).Fire();
    return true;
}

bool Picker::Feel(Gesture gesture, Touch& touch) {
    if (usable && gesture == Gesture::Submit) {
        (onDone.empty() ? onMore : onDone).Fire();
        return true;
    }
    if (usable && gesture == Gesture::Click) {
        const Ref<Rect> rect = Owner().Get<Rect>();
        const Vec2 at = rect->ToLocal(touch.at) / rect->Size();
        ((upright ? at.y < 0.5f : at.x > 0.5f) ? onMore : onLess).Fire();
        return true;
    }
    return Control::Feel(gesture, touch);
}
