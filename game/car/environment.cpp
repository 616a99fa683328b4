#include "game/car/environment.h"

namespace MRC {
void Environment::SetLap(int grains, float units) {
    trackLength = grains;
    worldTrackLength = units;
    physicalTrackLength = units * invWorldScale;
    trackDistanceToWorldDistance = grains > 0 ? units / static_cast<float>(grains) : 0;
}

void Environment::Describe(Type<Environment>& type) {
    type.order(-10); // its step count is the same for all cars of a step
}
} // namespace MRC
