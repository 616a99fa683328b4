// The car of a league as a thing to be shown, whatever career comes after.
#pragma once
#include "game/core/data/adapters.h"

class TierContext;

std::shared_ptr<SlotCarAppearance> LooksOf(const TierContext& tier);
// That won a league's title, in the box "WinningCar" with the league's number; none: no title yet.
std::shared_ptr<SlotCarAppearance> BoxWinningCar(int league);
