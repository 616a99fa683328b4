// For who works on the game.
#pragma once
#define CATALOGUE "game/tweaks/developers.inc"
#include "game/tweaks/open.h"
