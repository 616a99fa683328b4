// The garage: upgrades, wear, what it shows of the car.
#pragma once
#define CATALOGUE "game/tweaks/garage.inc"
#include "game/tweaks/open.h"
