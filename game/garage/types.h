#pragma once
#include "engine/scene/type.h"

void AddGarageTypes(Types& types);
