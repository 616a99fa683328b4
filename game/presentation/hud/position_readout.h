// A player's place in the race, and out of how many.
#pragma once
#include "engine/canvas/text.h"

class RacingContext;

class PositionReadout : public Component {
public:
    Ref<RacingContext> racingContext;
    Ref<Text> playerPosReadout, carCountReadout;
    bool dontCountBrokenCars = false; // where cars drop out one by one

    void OnStarted() override;
    void OnLate() override;
    static void Describe(Type<PositionReadout>& type);

private:
    int Cars() const;
    int shownPlace = -1, shownCars = -1;
};
