#include "game/race/presses.h"
#include "engine/scene/world.h"

bool TouchesScreen(World& world) {
    return !world.Use<Input>().Devices().fingers.empty();
}

bool PressedToGoOn(World& world, int number) {
    static const Action select = "UISelect", goOn = "UIContinue";
    const PlayerInputWrapper::Player& player = PlayerInputWrapper::GetPlayer(number);
    return player.GetButtonDown(select) || player.GetButtonDown(goOn) ||
           (number == 0 && TouchesScreen(world));
}

Routine SecondsOrPress(World* world, double seconds) {
    const double until = world->clock.Time() + seconds;
    do
        co_await NextFrame(); // a press just now has led here
    while (world->clock.Time() < until && !PressedToGoOn(*world));
}

Routine LetGo(World* world) {
    do
        co_await NextFrame();
    while (PressedToGoOn(*world));
}
