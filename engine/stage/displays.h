// The machine's displays and how the game stands on them, for its settings. The program says how; without a
// desktop there are none.
#pragma once
#include "engine/scene/service.h"
#include <functional>
#include <vector>

class World;

struct DisplayForm {
    int width = 0, height = 0; // pixels
    int rate = 0;              // pictures a second
    bool operator==(const DisplayForm&) const = default;
};

// Alone on a display with a form of its own; in a window without a frame that fills it, or fills what the
// desktop leaves free; in a window.
enum class WindowMode { Exclusive, Full, Maximised, Window };

class Displays : public Service {
public:
    explicit Displays(World&) {}

    struct State {
        DisplayForm form;
        WindowMode mode = WindowMode::Window;
        bool operator==(const State&) const = default;
    };
    std::function<int()> count;
    std::function<std::vector<DisplayForm>(int display)> forms; // that it can take
    std::function<State()> now;
    std::function<void(const State& state)> set;
    std::function<void()> restart; // the whole program, once this frame is over
};
