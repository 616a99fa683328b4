/*
 * Offers one function, which works on the caller's own Types by reference.
 */
#pragma once
#include "engine/scene/type.h"

void AddAnimationTypes(Types& types);
