// Devices without a machine: a test says what is held, and a frame passes.
#pragma once
#include "engine/input/input.h"
#include <gtest/gtest.h>

class Table : public testing::Test {
protected:
    World world;
    Input& input = world.Use<Input>();
    DeviceState devices;
    Object& controls = world.Scene().AddChild(Name("Controls"));

    Table() {
        input.read = [this]() -> const DeviceState& { return devices; };
    }
    InputMap& Map(const char* device, List<Binding> bindings, List<int> players = {0, 1, 2, 3}) {
        InputMap& map = controls.Add<InputMap>();
        map.device = device;
        map.bind = std::move(bindings);
        map.players = std::move(players);
        return map;
    }
    void Hold(const char* key, bool down = true) {
        devices.keys.set(static_cast<std::size_t>(KeyNumber(key)), down);
    }
    void Frame(double seconds = Clock::Step) { world.Frame(seconds); }
};
