// The component types of this room, for the list of the whole program, and what must be true of them.
#pragma once
#include "engine/scene/type.h"

void AddStoryTypes(Types& types);
