#include "game/input/taps.h"
#include "engine/routine/waits.h"

void Tap::Describe(Type<Tap>& type) {
    type.field("controllerName", &Tap::controllerName);
}

void Tap::Press(const std::string& part) {
    const Name name(part);
    if (Owner().InWorld().Use<Input>().Player(0).Move(Name(controllerName), name, 1))
        held = name;
}

void Tap::Release() {
    if (held)
        Owner().InWorld().Use<Input>().Player(0).Move(Name(controllerName), held, 0);
    held = {};
}

void Tap::OnDisabled() {
    StopRoutines();
    Release();
}

void ButtonToInputAxis::Describe(Type<ButtonToInputAxis>& type) {
    type.base<Tap>()
        .field("axisName", &ButtonToInputAxis::axisName)
        .operation("OnClick", &ButtonToInputAxis::OnClick);
}

void ButtonToInputAxis::OnClick() {
    StartRoutine(TapAxis());
}

// Of taps that overlap each ends the press at its own time.
Routine ButtonToInputAxis::TapAxis() {
    Press(axisName);
    co_await Seconds(0.1);
    Release();
}

void ButtonToInputButton::Describe(Type<ButtonToInputButton>& type) {
    using Self = ButtonToInputButton;
    type.base<Tap>().field("buttonName", &Self::buttonName).operation("OnClick", &Self::OnClick);
}

void ButtonToInputButton::OnClick() {
    StopRoutines();
    StartRoutine(TapButton());
}

Routine ButtonToInputButton::TapButton() {
    Press(buttonName);
    co_await NextFrame();
    Release();
}

void InputButtonListener::Describe(Type<InputButtonListener>& type) {
    type.field("buttonName", &InputButtonListener::buttonName);
    type.field("onButtonClick", &InputButtonListener::onButtonClick);
}

void InputButtonListener::OnFrame() {
    if (PlayerInputWrapper::GetPlayer(0).GetButtonDown(buttonName))
        onButtonClick.Fire();
}

void AxisToSlider::Describe(Type<AxisToSlider>& type) {
    type.link("slider", &AxisToSlider::slider, Link::Here)
        .field("inputAxisName", &AxisToSlider::inputAxisName);
}

void AxisToSlider::OnFrame() {
    slider->Set(Owner().InWorld().Use<Input>().Player(0).Axis(inputAxisName));
}
