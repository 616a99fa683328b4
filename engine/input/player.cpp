#include "engine/input/player.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/input/input.h"
#include <algorithm>

// ---- reading ----

const InputPlayer::State& InputPlayer::Find(const Action& action) const {
    static const State nothing;
    const int number = input.Number(action);
    return number < 0 ? nothing : states[static_cast<std::size_t>(number)];
}

// A press that is over before the next physics step is still held in that step.
bool InputPlayer::Held(const Action& action) const {
    const State& state = Find(action);
    return state.held || (state.pressedForStep && input.world.clock.InStep());
}

bool InputPlayer::Pressed(const Action& action) const {
    const State& state = Find(action);
    return input.world.clock.InStep() ? state.pressedForStep : state.pressed;
}

bool InputPlayer::LongPressed(const Action& action) const {
    const State& state = Find(action);
    return input.world.clock.InStep() ? state.longPressedForStep : state.longPressed;
}

float InputPlayer::Axis(const Action& action) const {
    return Find(action).value;
}

bool InputPlayer::ByKey(const Action& action) const {
    return Find(action).byKey;
}

// ---- maps ----

int InputPlayer::PartOfMade(Name device, std::string_view part) {
    auto found = std::ranges::find(made, device, &MadeDevice::name);
    if (found == made.end())
        found = made.insert(made.end(), MadeDevice{device, {}, 0});
    const Name name(part);
    const auto known = std::ranges::find(found->parts, name);
    if (known == found->parts.end())
        found->parts.push_back(name);
    return static_cast<int>(std::ranges::find(found->parts, name) - found->parts.begin());
}

void InputPlayer::Add(const InputMap& source) {
    PlayerMap& map = maps.emplace_back();
    map.kind = KindOf(source.device);
    map.device = Name(source.device);
    map.category = Name(source.category);
    map.layout = Name(source.layout);
    map.on = source.active;
    map.spare = source.spare;
    for (const Binding& binding : source.bind) {
        const auto [part, half] = PartName(binding.on);
        const int number =
            map.kind == DeviceKind::Made ? PartOfMade(map.device, part) : Parts::Number(map.kind, part);
        if (number == Parts::None) {
            Log(Level::Error, source.Owner().Path() + ": " + source.device + " has no part " + Quoted(part));
            continue;
        }
        map.parts.push_back(
            {number, half, input.NumberFor(binding.action), binding.value, Name(binding.name)});
    }
}

void InputPlayer::SwitchMaps(bool on) {
    for (PlayerMap& map : maps)
        map.on = on;
    changed = true;
}

void InputPlayer::SwitchMaps(DeviceKind kind, bool on) {
    for (PlayerMap& map : maps)
        if (map.kind == kind)
            map.on = on;
    changed = true;
}

void InputPlayer::SwitchMaps(Name category, Name layout, bool on) {
    for (PlayerMap& map : maps)
        if (map.category == category && map.layout == layout)
            map.on = on;
    changed = true;
}

void InputPlayer::Rebind(std::size_t map, std::size_t binding, int part) {
    const int count = maps[map].kind == DeviceKind::Keyboard ? KeyCount
                      : maps[map].kind == DeviceKind::Mouse  ? Parts::MousePartCount
                      : maps[map].kind == DeviceKind::Pad    ? PadPartCount
                                                             : 0;
    if (part < 0 || part >= count)
        throw Fault("no such part to bind: " + std::to_string(part));
    maps[map].parts[binding].part = part;
    changed = true;
}

bool InputPlayer::Move(Name device, Name part, float value) {
    const auto found = std::ranges::find(made, device, &MadeDevice::name);
    if (found == made.end())
        return false;
    const auto place = std::ranges::find(found->parts, part);
    if (place == found->parts.end())
        return false;
    input.moved.emplace_back(found->at + static_cast<int>(place - found->parts.begin()), value);
    return true;
}

// ---- a frame ----

bool InputPlayer::TakenFromSpare(int key) const {
    for (const PlayerMap& map : maps)
        for (const BoundPart& bound : map.parts)
            if (map.kind == DeviceKind::Keyboard && !map.spare && bound.name && bound.part == key)
                return true;
    return false;
}

void InputPlayer::Connect() {
    changed = false;
    wires.clear();
    states.resize(input.actions.size());
    const auto connect = [&](const PlayerMap& map, int at) {
        for (const BoundPart& bound : map.parts)
            if (map.kind != DeviceKind::Keyboard ||
                (bound.part && !(map.spare && TakenFromSpare(bound.part))))
                wires.push_back({at + bound.part, bound.half, bound.action, bound.value,
                                 map.kind == DeviceKind::Keyboard});
    };
    for (const PlayerMap& map : maps) {
        if (!map.on)
            continue;
        if (map.kind == DeviceKind::Keyboard)
            connect(map, 0);
        else if (map.kind == DeviceKind::Mouse)
            connect(map, Parts::MouseAt);
        else if (map.kind == DeviceKind::Made)
            connect(map, std::ranges::find(made, map.device, &MadeDevice::name)->at);
        else
            for (const int pad : pads)
                connect(map, input.SeatOf(pad)->at);
    }
}

// Of several parts that move an action the same way the one that goes furthest counts, so that two of them
// are not stronger than one; against each other they add up.
void InputPlayer::Update() {
    if (changed)
        Connect();
    const auto touched = [this](const Wire& wire) {
        return input.parts.Now(wire.part) != 0 || input.parts.Before(wire.part) != 0;
    };
    const auto moved = [](const State& state) {
        return state.value != 0 || state.keyed != 0 || state.held || state.pressed || state.longPressed;
    };
    if (std::ranges::none_of(wires, touched) && std::ranges::none_of(states, moved))
        return; // so it stays
    pulls.assign(states.size(), {});
    for (const Wire& wire : wires) {
        const float now = wire.half < 0 ? -input.parts.Now(wire.part) : input.parts.Now(wire.part);
        if (now == 0 || (wire.half && now < 0))
            continue;
        Pull& pull = pulls[static_cast<std::size_t>(wire.action)];
        const float way = now * wire.value;
        float &up = wire.key ? pull.keyUp : pull.up, &down = wire.key ? pull.keyDown : pull.down;
        up = std::max(up, way);
        down = std::min(down, way);
        const float before = wire.half < 0 ? -input.parts.Before(wire.part) : input.parts.Before(wire.part);
        pull.fresh |= way >= Parts::Half && before * wire.value < Parts::Half;
    }
    const float passed = static_cast<float>(input.world.clock.RealDelta());
    for (std::size_t i = 0; i < states.size(); ++i) {
        State& state = states[i];
        const Pull& pull = pulls[i];
        const float keys = std::clamp(pull.keyUp + pull.keyDown, -1.0f, 1.0f);
        const float free = std::clamp(pull.up + pull.down, -1.0f, 1.0f);
        const float rise = input.actions[i].rise;
        if (state.keyed * keys < 0 || rise <= 0)
            state.keyed = 0; // the other way: from the middle, at once
        state.keyed =
            rise > 0 ? state.keyed + std::clamp(keys - state.keyed, -rise * passed, rise * passed) : keys;
        state.value = std::abs(free) > std::abs(state.keyed) ? free : state.keyed;
        if (state.value != 0)
            state.byKey = state.value == state.keyed;
        // Let go a little later than taken, so that a trembling stick is one press.
        const float most = std::max(free, keys);
        Settle(state, input.actions[i], most >= (state.held ? Parts::Half * 0.8f : Parts::Half), pull.fresh);
    }
}

void InputPlayer::Settle(State& state, const ActionNote& note, bool held, bool fresh) {
    state.pressed = held && !state.held && fresh;
    if (held && !state.held) {
        state.time = 0;
        state.mayBeLong = state.pressed;
    } else if (held)
        state.time += input.world.clock.RealDelta();
    state.held = held;
    state.longPressed = held && state.mayBeLong && state.time >= note.longPress;
    state.mayBeLong &= !state.longPressed;
    state.pressedForStep |= state.pressed;
    state.longPressedForStep |= state.longPressed;
}

// ---- vibration ----

// Of what is asked for in one frame the strongest counts; a later frame's wish replaces an earlier one's.
void InputPlayer::Shake(int motor, float level, float seconds) {
    if (motor < 0 || motor > 1)
        return;
    Motor& shaken = motors[motor];
    const std::uint64_t frame = input.world.clock.Frame();
    if (shaken.frame == frame && shaken.level > level)
        return;
    shaken = {level, input.world.clock.RealTime() + seconds, frame};
    shaking = true;
}

void InputPlayer::StopShaking() {
    for (Motor& motor : motors)
        motor = {};
    shaking = true; // to be told
}

void InputPlayer::SendShakes() {
    if (!shaking)
        return;
    const double now = input.world.clock.RealTime();
    double last = 0;
    for (Motor& motor : motors) {
        if (motor.until <= now)
            motor.level = 0;
        if (motor.level > 0)
            last = std::max(last, motor.until - now);
    }
    shaking = last > 0;
    if (input.shake)
        for (const int pad : pads)
            input.shake(pad, motors[0].level, motors[1].level, static_cast<float>(last));
}
