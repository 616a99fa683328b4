// Races among friends.
#pragma once
#define CATALOGUE "game/tweaks/friends.inc"
#include "game/tweaks/open.h"
