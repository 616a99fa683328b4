// The times of a player: of the lap he is in, his best and his last one; and whether he is wanted in the pits.
#pragma once
#include "engine/canvas/text.h"

class LapTime;
class RacingContext;

class RaceDisplay : public Component {
public:
    Ref<RacingContext> racingContext;
    Ref<LapTime> times;
    Ref<Text> now, best, last;
    // What holds them: hidden while there is no time to show.
    Ref<Object> running, laps;
    Ref<Object> pits; // a sign for as long as he is called in
    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<RaceDisplay>& type);

private:
    float shownLap = -1;
};
