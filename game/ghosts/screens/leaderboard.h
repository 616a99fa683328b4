// The best laps of a circuit: the fastest, those around the player's, and his friends'. After a lap it also
// leads on: once more, watch it, or away.
#pragma once
#include "engine/canvas/text.h"
#include "game/ghosts/hot_lap_event.h"

class Screen_HotLapLeaderboard : public Component {
public:
    enum DisplayMode { Fastest, NearMe, Friends, Count };

    Ref<Object> table;     // "Lap 1" to "Lap 10"
    Ref<Object> nothing;   // there instead of rows
    Ref<Text> nothingText; // why there are none
    Ref<Text> modeDisplay, locationName;

    void CycleMode(int by);
    void Retry();
    void Replay();
    void Quit();

    void OnEnabled() override { CycleMode(0); }
    static void Describe(Type<Screen_HotLapLeaderboard>& type);

private:
    int mode = Fastest;
};
