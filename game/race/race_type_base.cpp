#include "game/race/race_type_base.h"
#include "game/car/environment.h"
#include "game/car/parts/track_distance_counter.h"
#include <cmath>

int RaceType_Base::CurrentLap(const TrackDistanceCounter& counter) {
    const int lap = MRC::Environment::inst ? MRC::Environment::inst->trackLength : 0;
    return lap > 0 ? static_cast<int>(std::floor(counter.racePosition.y / static_cast<float>(lap))) : 0;
}
