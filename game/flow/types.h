// The components of the game's course, for content.
#pragma once
#include "engine/scene/type.h"

void AddFlowTypes(Types& types);
