// Keys that only developers have: they do nothing unless the program was started with --tools.
#pragma once
#include <string_view>

class World;

class DebugHelper {
public:
    static inline bool developing = false;
    static bool Press(World& world,
                      std::string_view key); // went down in this frame, and not into the console
    static bool CtrlPress(World& world, std::string_view key); // the same, with Control held
};
