#include "engine/scene/world.h"
#include "game/presentation/camera_selector.h"
#include "game/tweaks/twk.h"
#include <gtest/gtest.h>

namespace {
TEST(Cameras, TheStateOfTheRaceChoosesAmongThem) {
    World world;
    TWK::CameraState = "Grid";
    const auto put = [&](List<std::string> matches) -> Object& {
        Object& object = world.Scene().AddSleeping(Name("Camera"));
        object.Add<Camera>();
        CameraSelector& selector = object.Add<CameraSelector>();
        selector.matches = std::move(matches);
        selector.camera = object.Get<Camera>();
        object.Wake();
        return object;
    };
    Object &grid = put({"Intro", "Grid"}), &race = put({"Race"});
    for (const auto& [state, onGrid, inRace] : {std::tuple("Grid", true, false),
                                                {"Race", false, true},
                                                {"Intro", true, false},
                                                {"", false, false}}) {
        TWK::CameraState = state;
        world.Frame(0.02);
        EXPECT_EQ(grid.Active(), onGrid) << state;
        EXPECT_EQ(race.Active(), inRace) << state;
        EXPECT_EQ(grid.Get<Camera>()->Running(), onGrid) << state;
    }
    grid.Destroy();
    TWK::CameraState = "Race";
    world.Frame(0.02);
    world.Frame(0.02);
    EXPECT_TRUE(race.Active());
}
} // namespace
