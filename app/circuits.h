// For the content check: says where the text of a circuit is wrong.
#pragma once
#include "engine/scene/type.h"

void AddCircuitChecks(Types& types);
