// A race: its rules, its state, its times and results.
#pragma once
#define CATALOGUE "game/tweaks/race.inc"
#include "game/tweaks/open.h"
