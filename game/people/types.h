#pragma once
#include "engine/scene/type.h"

void AddPeopleTypes(Types& types);
