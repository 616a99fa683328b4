#pragma once
#include "engine/scene/type.h"

void AddOnlineTypes(Types& types);
