// How much the interface moves. A player may ask for less: things are then where they belong at once, and
// screens fade in and out.
//
//     world.Use<Movement>().less = true;
#pragma once
#include "engine/scene/service.h"

class World;

struct Movement : Service {
    explicit Movement(World&) {}
    bool less = false;
    static constexpr float Fade = 0.1f; // seconds
};
