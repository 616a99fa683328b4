#pragma once
#include "engine/scene/type.h"

void AddCareerTypes(Types& types);
