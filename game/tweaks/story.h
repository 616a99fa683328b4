// Calls, news, interviews, perks.
#pragma once
#define CATALOGUE "game/tweaks/story.inc"
#include "game/tweaks/open.h"
