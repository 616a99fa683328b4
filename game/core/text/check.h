// What must be true of all texts of the game, for the content check.
#pragma once
#include "engine/scene/type.h"

void AddTextChecks(Types& types);
