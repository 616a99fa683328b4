#pragma once
#include "engine/scene/type.h"

void AddStageTypes(Types& types); // with what must be true of each in content
