#pragma once
#include "engine/scene/type.h"

void AddCanvasTypes(Types& types);
