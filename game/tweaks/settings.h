// What the player chose: controls, help, display, and the devices at hand.
#pragma once
#define CATALOGUE "game/tweaks/settings.inc"
#include "game/tweaks/open.h"
