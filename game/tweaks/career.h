// The career: league, team, season, money, prizes, slots.
#pragma once
#define CATALOGUE "game/tweaks/career.inc"
#include "game/tweaks/open.h"
