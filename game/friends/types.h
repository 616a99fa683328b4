#pragma once
#include "engine/scene/type.h"
void AddFriendTypes(Types& types);
