// Levels become a car: each part moves from what the car's template says towards the league's upgraded car.
#pragma once

class RacingContext;
class UpgradeTree;

void PrepPlayerCarForRace(UpgradeTree& tree, RacingContext& context); // also paints it
void ReapplyDirectValues(UpgradeTree& tree, RacingContext& context);  // during a race: its parts alone
