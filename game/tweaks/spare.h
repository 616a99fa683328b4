// Tweaks that no code and no content spells out.
#pragma once
#define CATALOGUE "game/tweaks/spare.inc"
#include "game/tweaks/open.h"
