#include "game/input/touch.h"
#include "game/core/text/locale.h"
#include "game/input/detector.h"
#include "game/tweaks/settings.h"
#include <algorithm>

namespace {
bool Inside(const Rect& rect, Vec2 pixel) {
    const Vec2 at = rect.ToLocal(pixel), size = rect.Size();
    return at.x >= 0 && at.y >= 0 && at.x < size.x && at.y < size.y;
}

const std::vector<Finger>& FingersOf(const Component& component) {
    return component.Owner().InWorld().Use<Input>().Devices().fingers;
}

void MovePart(const Component& component, const std::string& device, const std::string& part, float value) {
    if (!part.empty())
        component.Owner().InWorld().Use<Input>().Player(0).Move(Name(device), Name(part), value);
}
} // namespace

// ---- zones ----

void TouchZone::Describe(Type<TouchZone>& type) {
    type.field("device", &TouchZone::device)
        .field("part", &TouchZone::part)
        .field("value", &TouchZone::value);
    type.field("onPress", &TouchZone::onPress).field("onRelease", &TouchZone::onRelease);
}

void TouchZone::OnFrame() {
    const Rect& rect = *Owner().Get<Rect>();
    Hold(
        std::ranges::any_of(FingersOf(*this), [&](const Finger& finger) { return Inside(rect, finger.at); }));
}

void TouchZone::Hold(bool now) {
    if (std::exchange(held, now) == now)
        return;
    MovePart(*this, device, part, now ? value : 0);
    (now ? onPress : onRelease).Fire();
}

// ---- the stick ----

void TouchStick::Describe(Type<TouchStick>& type) {
    type.field("device", &TouchStick::device)
        .field("across", &TouchStick::across)
        .field("up", &TouchStick::up);
    type.field("knob", &TouchStick::knob).field("onRelease", &TouchStick::onRelease);
}

void TouchStick::OnFrame() {
    const Rect& rect = *Owner().Get<Rect>();
    const std::vector<Finger>& fingers = FingersOf(*this);
    auto held = std::ranges::find(fingers, finger, &Finger::id);
    if (held == fingers.end() && std::exchange(finger, None) != None) {
        Move(Vec2(0));
        onRelease.Fire();
        return;
    }
    if (held == fingers.end())
        held = std::ranges::find_if(fingers, [&](const Finger& each) { return Inside(rect, each.at); });
    if (held == fingers.end())
        return;
    finger = held->id;
    const Vec2 radius = rect.Size() / 2.0f;
    const Vec2 way = (rect.ToLocal(held->at) - radius) / glm::max(radius, Vec2(1));
    Move(way / std::max(glm::length(way), 1.0f));
}

void TouchStick::Move(Vec2 way) {
    MovePart(*this, device, across, way.x);
    MovePart(*this, device, up, way.y);
    if (knob)
        knob->position = way * Owner().Get<Rect>()->Size() / 2.0f;
}

void TouchModes::Describe(Type<TouchModes>& type) {
    type.field("modes", &TouchModes::modes).field("thumbs", &TouchModes::thumbs);
}

TouchModes::Mode TouchModes::Now(World& world) {
    const bool feelsTilt = world.Use<Input>().Devices().pull != Vec3(0);
    const int chosen = std::clamp(int(TWK::MobileRaceInputMode), 0, 2);
    return chosen == Tilt && !feelsTilt ? Stick : static_cast<Mode>(chosen);
}

bool TouchModes::Needed() {
    const bool other = TWK::MouseControllerHide == 1 || ControllerDetector::keyboardInUse;
    const auto real = [](const Finger& finger) { return finger.id >= 0; }; // not the mouse
    touched = !other && (touched || std::ranges::any_of(FingersOf(*this), real));
    return !other && (TWK::RunningOnMobile == 1 || touched);
}

void TouchModes::OnFrame() {
    const bool needed = inUse = Needed();
    const int mode = Now(Owner().InWorld());
    if (thumbs)
        thumbs->Switch(needed);
    for (std::size_t i = 0; i < modes.size(); ++i)
        modes[i]->Switch(needed && static_cast<int>(i) == mode);
}

void JoystickSelfAnchor::Describe(Type<JoystickSelfAnchor>& type) {
    type.field("anchorArea", &JoystickSelfAnchor::anchorArea);
    type.operation("OnPressAnchorArea", &JoystickSelfAnchor::OnPressAnchorArea);
    type.operation("OnReleaseJoystick", &JoystickSelfAnchor::OnReleaseJoystick);
}

void JoystickSelfAnchor::OnPressAnchorArea() {
    Rect& stick = *Owner().Get<Rect>();
    const Rect &area = *anchorArea->Get<Rect>(), &around = *Owner().Parent()->Get<Rect>();
    for (const Finger& finger : FingersOf(*this))
        if (Inside(area, finger.at)) {
            const Vec2 pivot = (stick.hold.pivot - 0.5f) * stick.Size(); // from its middle
            stick.position = around.ToLocal(finger.at) - around.Size() * stick.hold.low + pivot;
            anchorArea->Switch(false);
        }
}

void JoystickSelfAnchor::OnReleaseJoystick() {
    anchorArea->Switch(true);
}

// ---- tilt ----

namespace {
float LimitFor(float sensitivity) { // degrees
    return 60 - 30 * std::clamp(sensitivity, 0.0f, 1.0f);
}
} // namespace

void TiltControl::Describe(Type<TiltControl>& type) {
    type.field("horizontalLimit", &TiltControl::horizontalLimit);
}

void TiltControl::OnEnabled() {
    horizontalLimit = LimitFor(TWK::TiltSensitivity);
}

// Held upright it turns like a wheel, held flat it leans like a tray: the angle to the side is the same.
void TiltControl::OnFrame() {
    const Vec3 pull = Owner().InWorld().Use<Input>().Devices().pull;
    const float strength = glm::length(pull);
    if (strength > 0 && horizontalLimit > 0)
        Turn(std::clamp(glm::degrees(std::asin(pull.x / strength)) / horizontalLimit, -1.0f, 1.0f));
}

void TiltControl::Turn(float way) {
    MovePart(*this, "Tilt", "Turn", way);
}

void SliderToTiltSensitivity::Describe(Type<SliderToTiltSensitivity>& type) {
    using Self = SliderToTiltSensitivity;
    type.link("slider", &Self::slider, Link::Here).field("progressLabel", &Self::progressLabel);
    type.operation("RefreshText", &Self::RefreshText)
        .operation("HandleValueChanged", &Self::HandleValueChanged);
}

void SliderToTiltSensitivity::OnCreated() {
    if (const Ref<Object> control = Owner().InWorld().Scene().Find("Tilt Control"))
        tiltCont = control->Get<TiltControl>();
    if (!slider || !tiltCont)
        return;
    slider->Set(TWK::TiltSensitivity);
    tiltCont->horizontalLimit = LimitFor(TWK::TiltSensitivity);
}

void SliderToTiltSensitivity::OnFrame() {
    if (!slider)
        return;
    slider->Set(TWK::TiltSensitivity);
    RefreshText();
}

void SliderToTiltSensitivity::RefreshText() {
    if (progressLabel && slider)
        progressLabel->Set(std::to_string(static_cast<int>(slider->value / slider->high * 100)) + "%");
}

void SliderToTiltSensitivity::HandleValueChanged() {
    if (!slider || !tiltCont)
        return;
    TWK::TiltSensitivity = slider->value;
    tiltCont->horizontalLimit = LimitFor(slider->value);
}

// ---- on phones and tablets ----

void CycleMobileInputMode::Describe(Type<CycleMobileInputMode>& type) {
    type.link("text", &CycleMobileInputMode::text, Link::Below);
    type.operation("OnClick", &CycleMobileInputMode::OnClick);
}

void CycleMobileInputMode::OnClick() {
    const int next = TWK::MobileRaceInputMode + 1;
    TWK::MobileRaceInputMode = next >= 3 ? 0 : next;
    text->Set(Locale::Get("[MOBILE_INPUT_" + std::to_string(int(TWK::MobileRaceInputMode)) + "]"));
}

void ShowIfMobile::Describe(Type<ShowIfMobile>& type) {
    type.operation("Refresh", &ShowIfMobile::Refresh);
}

void ShowIfMobile::Refresh() {
    Owner().Switch(TWK::RunningOnMobile == 1);
}

void ShowChildrenIfMobile::Describe(Type<ShowChildrenIfMobile>& type) {
    type.operation("Refresh", &ShowChildrenIfMobile::Refresh);
}

void ShowChildrenIfMobile::Refresh() {
    for (std::size_t i = 0; i < Owner().Children().size(); ++i)
        Owner().Children()[i]->Switch(TWK::RunningOnMobile == 1);
}
