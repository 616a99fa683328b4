// The player's place, his best and his last lap, the time of the lap he is in.
#pragma once
#include "engine/canvas/text.h"

class LapTime;
class RacingContext;

class RaceDisplay : public Component {
public:
    Ref<RacingContext> racingContext;
    Ref<LapTime> times;
    Ref<Text> place, of, now, best, last;
    // What holds them: hidden while there is no time to show.
    Ref<Object> running, laps;
    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<RaceDisplay>& type);

private:
    int shownPlace = -1;
    std::size_t shownCars = 0;
    float shownLap = -1;
};
