// What stands on the screen as a player reads it: for programs that play.
#pragma once
#include "engine/canvas/control.h"
#include "engine/canvas/text.h"

struct Reading {
    std::string words;    // without the marks that only change their look
    Vec2 at;              // pixels from the lower left: its middle
    Ref<Text> text;       // none: a control without words
    Ref<Control> control; // that it belongs to and that can be pressed now; none: it is only read
    bool lit = false;     // that one is selected by player 1
    bool usable = false;
};

// From top to bottom, and from left to right.
std::vector<Reading> ReadScreen(World& world);
