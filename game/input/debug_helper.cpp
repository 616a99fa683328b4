#include "game/input/debug_helper.h"
#include "engine/input/input.h"
#include "game/input/button_events.h"

bool DebugHelper::Press(World& world, std::string_view key) {
    return developing && !consoleOnScreen && world.Use<Input>().KeyWentDown(KeyNumber(key));
}

bool DebugHelper::CtrlPress(World& world, std::string_view key) {
    const Input& input = world.Use<Input>();
    return (input.KeyHeld(KeyNumber("LeftControl")) || input.KeyHeld(KeyNumber("RightControl"))) &&
           Press(world, key);
}
