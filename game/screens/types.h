#pragma once
#include "engine/scene/type.h"

void AddCareerScreenTypes(Types& types);
