#include "game/input/frame_rate.h"
#include "engine/stage/stage.h"
#include "game/tweaks/settings.h"
#include <gtest/gtest.h>

namespace {
TEST(PerformanceModes, DecideHowOftenAndHowRichlyIsDrawn) {
    World world;
    Quality& quality = world.Use<Stage>().quality;
    quality.scale = 0.8f; // a large screen
    world.Scene().AddChild(Name("Manager")).Add<FrameRateManager>();
    const struct {
        int mode, frames;
        bool light;
    } cases[] = {{2, 30, false}, {0, 60, true}, {1, 60, false}, {3, 60, false}, {0, 60, true}};
    for (const auto& each : cases) {
        TWK::PerformanceMode = each.mode;
        world.Frame(0.02);
        EXPECT_EQ(world.clock.frameCap, each.frames) << each.mode;
        EXPECT_EQ(quality.samples == 0, each.light) << each.mode;
        EXPECT_FLOAT_EQ(quality.scale, 0.8f * (each.light ? Quality::Low().scale : 1)) << each.mode;
    }
    TWK::PerformanceMode = 1;
}
} // namespace
