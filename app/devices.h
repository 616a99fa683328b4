// What a player does on keys, pointer and pads reaches the game: as actions, and as gestures on the screen.
#pragma once
#include "game/input/menu_pads.h"

class Window;
class World;

class PlayerDevices {
public:
    PlayerDevices(World& world, Window& window); // reads them from now on, at the beginning of each frame
    ~PlayerDevices();
    bool Left() const { return left; } // he pressed Escape where nothing lies behind

private:
    void Tell();
    World& world;
    Window& window;
    MenuPads pads;
    bool left = false;
};
