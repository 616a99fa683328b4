// How rivals drive.
#pragma once
#define CATALOGUE "game/tweaks/rivals.inc"
#include "game/tweaks/open.h"
