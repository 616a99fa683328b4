// The room's components, for content.
#pragma once
#include "engine/scene/type.h"

void AddPlayerTypes(Types& types);
