// Everything may happen to everybody at any moment; the world has to stand it.
#include "engine/base/log.h"
#include "tests/engine/physics/car.h"

namespace {
// Cars that roll over at full speed come down on every corner.
TEST_F(Road, NobodyFallsThroughTheRoad) {
    Pave(Flat, -1000, 2000);
    for (int i = 0; i < 40; ++i) {
        SCOPED_TRACE(i);
        Car car = AddCar({0, 0.5f + world.random.Between(0, 4), 0});
        Run(Clock::Step);
        const auto any = [&](float most) { return world.random.Between(-most, most); };
        car.body->SetVelocity({any(20), any(30), 100});
        car.body->SetSpin({any(15), any(15), any(15)});
        float lowest = 1;
        for (int step = 0; step < 150; ++step) {
            Run(Clock::Step);
            if (std::abs(car.Place().x) > 36) // over the edge of the road
                break;
            lowest = std::min(lowest, car.Place().y);
        }
        EXPECT_GT(lowest, 0);
        car.body->Owner().Destroy();
        Run(Clock::Step);
    }
}
} // namespace
