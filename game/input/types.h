// The room's components, for content.
#pragma once
#include "engine/scene/type.h"

void AddInputTypes(Types& types);
