// What screens show and hand on to each other.
#pragma once
#define CATALOGUE "game/tweaks/screens.inc"
#include "game/tweaks/open.h"
