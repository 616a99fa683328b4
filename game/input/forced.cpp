#include "game/input/forced.h"
#include "engine/canvas/hand.h"
#include "engine/routine/waits.h"
#include "engine/scene/search.h"

namespace {
Hand& PointerOf(const Component& component) {
    return component.Owner().InWorld().Use<Screen>().HandOf(0);
}

void PointAt(Object& object) {
    const Ref<Rect> rect = object.Get<Rect>();
    object.InWorld().Use<Screen>().HandOf(0).Point(rect->ToScreen() * Vec3(rect->Size() / 2.0f, 1));
}
} // namespace

void ForceButton::Describe(Type<ForceButton>& type) {
    type.operation("Press", &ForceButton::Press).operation("Highlight", &ForceButton::Highlight);
}

void ForceButton::OnCreated() {
    const Ref<Canvas> canvas = InParents<Canvas>(Owner());
    isOverlay = canvas && !canvas->camera;
}

void ForceButton::OnDisabled() {
    if (lockedTo.Get() == this)
        lockedTo = {};
}

void ForceButton::Press() {
    const Ref<Control> control = Owner().Get<Control>();
    if (lockedTo || !Owner().Active() || (control && (!control->On() || !control->usable)))
        return;
    Highlight();
    StartRoutine(PressAndRelease());
}

void ForceButton::Highlight() {
    PointAt(Owner());
}

// The lock goes with the routine, whatever ends it.
Routine ForceButton::PressAndRelease() {
    struct Lock {
        Ref<ForceButton> button;
        explicit Lock(ForceButton& button) : button(button) { lockedTo = button; }
        ~Lock() {
            if (lockedTo == button)
                lockedTo = {};
        }
    } const lock(*this);
    Touch touch;
    touch.at = touch.start = PointerOf(*this).At();
    touch.target = Owner();
    Tell(Owner(), Gesture::Enter, touch);
    Tell(Owner(), Gesture::Down, touch);
    co_await NextFrame();
    Tell(Owner(), Gesture::Click, touch);
    Tell(Owner(), Gesture::Up, touch);
}

void ForceButton::RemotePress(Ref<Object> button) {
    Touch touch;
    touch.target = button;
    Tell(*button, Gesture::Enter, touch);
    Tell(*button, Gesture::Submit, touch);
    PointAt(*button);
}

void HoverTrigger::Describe(Type<HoverTrigger>& type) {
    type.field("isHintTrigger", &HoverTrigger::isHintTrigger).field("toEnable", &HoverTrigger::toEnable);
    type.field("onHover", &HoverTrigger::onHover).field("onExit", &HoverTrigger::onExit);
}

bool HoverTrigger::PointedAt() const {
    if (oddlyShapedButton)
        return oddlyShapedButton->Now() == Control::State::Highlighted;
    const Rect& rect = *Owner().Get<Rect>();
    const Vec2 at = rect.ToLocal(PointerOf(*this).At()), size = rect.Size();
    return at.x >= 0 && at.y >= 0 && at.x < size.x && at.y < size.y;
}

void HoverTrigger::OnFrame() {
    if (const bool now = PointedAt(); now != triggered)
        now ? Trigger() : Untrigger();
}

void HoverTrigger::OnDisabled() {
    if (triggered)
        Untrigger();
}

void HoverTrigger::Trigger() {
    if (isHintTrigger && hintOnScreen)
        return;
    onHover.Fire();
    Show(true);
}

void HoverTrigger::Untrigger() {
    onExit.Fire();
    Show(false);
}

void HoverTrigger::Show(bool on) {
    triggered = on;
    for (const Ref<Object>& object : toEnable)
        if (object)
            object->Switch(on);
}
