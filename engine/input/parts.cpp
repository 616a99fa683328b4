#include "engine/input/parts.h"
#include <algorithm>

namespace {
constexpr std::string_view PadParts[PadPartCount] = {"A",
                                                     "B",
                                                     "X",
                                                     "Y",
                                                     "Back",
                                                     "Guide",
                                                     "Start",
                                                     "LeftStick",
                                                     "RightStick",
                                                     "LeftShoulder",
                                                     "RightShoulder",
                                                     "Up",
                                                     "Down",
                                                     "Left",
                                                     "Right",
                                                     "More",
                                                     "Paddle1",
                                                     "Paddle2",
                                                     "Paddle3",
                                                     "Paddle4",
                                                     "Touch",
                                                     "LeftX",
                                                     "LeftY",
                                                     "RightX",
                                                     "RightY",
                                                     "LeftTrigger",
                                                     "RightTrigger"};
constexpr std::string_view MouseParts[Parts::MousePartCount] = {
    "LeftButton", "MiddleButton", "RightButton", "X", "Y", "Wheel"};

// What a stick or trigger does when nobody touches it. The way that is left goes from 0 to 1 all the same.
constexpr float StickPlay = 0.12f, TriggerPlay = 0.04f;
float WithoutPlay(float way, float play) {
    const float beyond = std::min((std::abs(way) - play) / (1 - play), 1.0f);
    return beyond > 0 ? std::copysign(beyond, way) : 0;
}

template <class Names> int Find(const Names& names, std::string_view name) {
    const auto found = std::ranges::find(names, name);
    return found != std::end(names) ? static_cast<int>(found - std::begin(names)) : Parts::None;
}
} // namespace

DeviceKind KindOf(std::string_view device) {
    return device == "Keyboard" ? DeviceKind::Keyboard
           : device == "Mouse"  ? DeviceKind::Mouse
           : device == "Pad"    ? DeviceKind::Pad
                                : DeviceKind::Made;
}

PartName::PartName(std::string_view text) : part(text) {
    if (part.ends_with('+') || part.ends_with('-')) {
        half = part.ends_with('+') ? 1 : -1;
        part.remove_suffix(1);
    }
}

int Parts::Number(DeviceKind kind, std::string_view part) {
    if (kind == DeviceKind::Pad)
        return Find(PadParts, part);
    if (kind == DeviceKind::Mouse)
        return Find(MouseParts, part);
    const int key = KeyNumber(part);
    return key || part == "None" ? key : None;
}

std::string_view Parts::Name(DeviceKind kind, int number) {
    return kind == DeviceKind::Pad     ? PadParts[number]
           : kind == DeviceKind::Mouse ? MouseParts[number]
                                       : NameOfKey(number);
}

int Parts::Add(int count) {
    const std::size_t at = now.size();
    now.resize(at + static_cast<std::size_t>(count));
    before.resize(now.size());
    return static_cast<int>(at);
}

void Parts::Take(const DeviceState& state) {
    for (std::size_t key = 0; key < KeyCount; ++key)
        now[key] = state.keys[key];
    const float mouse[MousePartCount] = {static_cast<float>(state.buttons[0]),
                                         static_cast<float>(state.buttons[1]),
                                         static_cast<float>(state.buttons[2]),
                                         state.mouseWay.x,
                                         state.mouseWay.y,
                                         state.wheel};
    std::ranges::copy(mouse, now.begin() + MouseAt);
}

void Parts::Take(const Pad& pad, int at) {
    for (int part = 0; part < PadPartCount; ++part) {
        const float value = pad.parts[static_cast<std::size_t>(part)];
        const float play = part < PadButtonCount ? 0 : part < PadLeftTrigger ? StickPlay : TriggerPlay;
        Set(at + part, WithoutPlay(value, play));
    }
}

void Parts::Clear(int from, int count) {
    std::fill_n(now.begin() + from, count, 0.0f);
}
