// How the game can stand on a display.
#pragma once

struct DisplayForm {
    int width = 0, height = 0; // pixels
    int rate = 0;              // pictures a second
    bool operator==(const DisplayForm&) const = default;
};

// Alone on a display with a form of its own; without a frame over all of it; over what the desktop leaves
// free; in a window.
enum class WindowMode { Exclusive, Full, Maximised, Window };

struct DisplayState {
    DisplayForm form;
    WindowMode mode = WindowMode::Window;
    bool operator==(const DisplayState&) const = default;
};
