#include "game/ghosts/screens/types.h"
#include "game/ghosts/screens/car_choice.h"
#include "game/ghosts/screens/leaderboard.h"
#include "game/ghosts/screens/options.h"

void AddGhostScreenTypes(Types& types) {
    types.add<ScreenHotLap, Screen_HotLapOptions, Screen_HotLapLeaderboard>();
}
