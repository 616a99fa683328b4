#pragma once
#include "engine/scene/type.h"

void AddSightTypes(Types& types);
