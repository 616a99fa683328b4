// Whether somebody sees or hears the game. When nobody does, what is there for eye and ear alone is left out:
// races that are only reckoned go faster.
#pragma once
#include "engine/scene/world.h"

struct Audience : Service {
    explicit Audience(World&) {}
    bool there = true;
};
