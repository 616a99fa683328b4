// Hints that are shown once.
#pragma once
#define CATALOGUE "game/tweaks/hints.inc"
#include "game/tweaks/open.h"
