// The machine's displays, for the game's settings. The program says how to reach them; without a desktop
// there are none.
#pragma once
#include "engine/base/display.h"
#include "engine/scene/service.h"
#include <functional>
#include <string>
#include <vector>

class World;

class Displays : public Service {
public:
    // In the store: how the game opens the next time.
    static constexpr const char *MonitorKey = "Window/Display", *ModeKey = "Window/Mode",
                                *RateKey = "Window/Rate", *SmoothKey = "Window/Smooth";

    explicit Displays(World&) {}

    std::function<int()> count;
    std::function<std::vector<DisplayForm>(int display)> forms; // that it can take
    std::function<DisplayState()> now;
    std::function<void(const DisplayState& state)> set;
    std::function<void()> restart; // the whole program, once this frame is over
    int pictureRate = 0;           // pictures a second where the display's own rate is wanted; 0: 60 at most
    bool drawsPointer = false; // a canvas shows where the mouse is: the desktop's own pointer is not needed
    std::function<void(const std::string& page)> open; // one of content/pages, in the player's browser
};
