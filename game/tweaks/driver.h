// The driver: his looks, statistics of what he did.
#pragma once
#define CATALOGUE "game/tweaks/driver.inc"
#include "game/tweaks/open.h"
