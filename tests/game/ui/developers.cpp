#include "engine/scene/world.h"
#include "game/ui/simple_fps.h"
#include <gtest/gtest.h>

namespace {
TEST(SimpleFPS, ShowsLinesAndTheFramesOfASecond) {
    World world;
    Object& corner = world.Kept().AddSleeping(Name("Corner"));
    Text& frames = corner.AddChild(Name("Frames")).Add<Text>();
    Text& lines = corner.AddChild(Name("Lines")).Add<Text>();
    SimpleFPS& counter = corner.Add<SimpleFPS>();
    counter.text = frames;
    counter.internalDebugText = lines;
    corner.Wake();
    world.Frame(0.5);
    EXPECT_FALSE(MyExtensions::Succeeded(static_cast<int>(0x80004005), "Sign-in"));
    EXPECT_TRUE(MyExtensions::Succeeded(0, "Cloud"));
    world.Frame(0.5);
    EXPECT_EQ(lines.text, "Sign-in failed. Error code: hr=0x80004005\nCloud SUCCEEDED\n");
    world.Frame(0.5);
    world.Frame(0.5);
    EXPECT_EQ(frames.text, "4");
}
} // namespace
