// The component types of this room, for the list of the whole program.
#pragma once
#include "engine/scene/type.h"

void AddHudTypes(Types& types);
