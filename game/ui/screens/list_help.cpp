/*
 * Lets entries share gestures with their list, scrolls a list by stick, shows how far it has come,
 * and holds a button back for a while. The stick writes the list's Position, a share from 0 to 1
 * of the way, and the thumb reads the same value each frame, so neither needs to know the other.
 * The delay of the button runs on real time and begins again at each enabling.
 */
#include "game/ui/screens/list_help.h"
#include "engine/routine/waits.h"
#include "engine/scene/world.h"

void ScrollableEventTrigger::Describe(Type<ScrollableEventTrigger>& type) {
    type.base<TouchEvents>().link("scrollView", &ScrollableEventTrigger::scrollView, Link::Above);
}

bool ScrollableEventTrigger::Feel(Gesture gesture, Touch& touch) {
    // The entry feels every gesture first. Tell stands before `|| own` below, so the list hears of
    // a drag even when the entry has already taken it.
    const bool own = TouchEvents::Feel(gesture, touch);
    switch (gesture) {
    case Gesture::MayDrag:
    case Gesture::BeginDrag:
    case Gesture::Drag:
    case Gesture::EndDrag:
    case Gesture::Scroll:
        return (scrollView && Tell(scrollView->Owner(), gesture, touch)) || own;
    default:
        return own;
    }
}

void RightStickScroll::Describe(Type<RightStickScroll>& type) {
    using Self = RightStickScroll;
    type.base<Touchable>().link("scrollRect", &Self::scrollRect, Link::Here).field("speed", &Self::speed);
    type.field("cursorActivated", &Self::cursorActivated).field("unscaledTime", &Self::unscaledTime);
    type.field("anyPlayerControl", &Self::anyPlayerControl);
}

bool RightStickScroll::Feel(Gesture gesture, Touch&) {
    if (gesture == Gesture::Enter || gesture == Gesture::Exit)
        cursorOver = gesture == Gesture::Enter;
    return false;
}

float RightStickScroll::Axis(const Action& action) const {
    float sum = 0;
    for (const auto& player : PlayerInputWrapper::Players())
        if (anyPlayerControl || player->id == 0)
            sum += player->GetAxis(action);
    // Two players who push 0.8 each make 1.6, cut to 1, so together they scroll no faster than
    // one. Opposite pushes cancel out.
    return std::clamp(sum, -1.0f, 1.0f);
}

void RightStickScroll::OnFrame() {
    static const Action x = "RightStickX", y = "RightStickY";
    const Ref<Rect> view = scrollRect ? scrollRect->Owner().Get<Rect>() : Ref<Rect>();
    if (!view || view->Size().x <= 0 || view->Size().y <= 0 || (cursorActivated && !cursorOver))
        return;
    const Clock& clock = Owner().InWorld().clock;
    const double passed = unscaledTime ? clock.RealDelta() : clock.Delta();
    // Dividing by the view's size turns units into a share: speed 100, a full push and 0.1 seconds
    // in a view 400 high move Position by 0.025. The test for an empty size above keeps this from
    // dividing by zero.
    const Vec2 way = Vec2(scrollRect->across ? Axis(x) : 0, scrollRect->along ? Axis(y) : 0) *
                     (speed * static_cast<float>(passed)) / view->Size();
    if (way != Vec2(0))
        scrollRect->SetPosition(glm::clamp(scrollRect->Position() + way, Vec2(0), Vec2(1)));
}

void ScrollThumb::Describe(Type<ScrollThumb>& type) {
    type.link("scrollRect", &ScrollThumb::scrollRect, Link::Above);
}

void ScrollThumb::OnFrame() {
    const Ref<Rect> view = scrollRect ? scrollRect->Owner().Get<Rect>() : Ref<Rect>();
    const Ref<Rect> thumb = Owner().Get<Rect>();
    if (!view || !thumb)
        return;
    const float free = scrollRect->Free().y, height = view->Size().y;
    thumb->alpha = free > 1 ? 1.f : 0.f;
    // With 300 units out of sight and a view of 100, `hidden` is 0.75: the thumb spans 0 to 0.25
    // at Position 0, and 0.75 to 1 at Position 1.
    const float hidden = free / std::max(free + height, 1.f); // this share of the list
    thumb->hold.low.y = hidden * scrollRect->Position().y;
    thumb->hold.high.y = thumb->hold.low.y + 1 - hidden;
}

void NotSoFast::Describe(Type<NotSoFast>& type) {
    type.field("delay", &NotSoFast::delay).field("whenEnabled", &NotSoFast::whenEnabled);
    type.field("onReady", &NotSoFast::onReady).field("onActivate", &NotSoFast::onActivate);
    type.operation("Activate", &NotSoFast::Activate);
}

void NotSoFast::OnEnabled() {
    // Set before whenEnabled fires, so an Activate that comes from that event already meets the
    // new delay.
    earliestTime = Owner().InWorld().clock.RealTime() + static_cast<double>(delay);
    whenEnabled.Fire();
    // A wait left from an earlier enabling would fire onReady too soon.
    StopRoutines();
    StartRoutine(GetReady());
}

Routine NotSoFast::GetReady() {
    co_await RealSeconds(delay);
    onReady.Fire();
}

void NotSoFast::Activate() {
    // A press that comes too early is dropped, not kept for later.
    if (Owner().InWorld().clock.RealTime() >= earliestTime)
        onActivate.Fire();
}
