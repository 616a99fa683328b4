#pragma once
#include "engine/scene/type.h"

void AddEventTypes(Types& types);
