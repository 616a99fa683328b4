#include "engine/scene/world.h"
#include "game/presentation/camera_selector.h"
#include "game/presentation/follow_cam.h"
#include "game/presentation/spectator.h"
#include "game/tweaks/race.h"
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

TEST(Cameras, AViewOnBoardLastsForSomePlacesBesideTheTrack) {
    World world;
    FollowCam& view = world.Scene().AddChild(Name("Eye")).Add<FollowCam>();
    SpectatorCam& place = world.Scene().AddChild(Name("Place")).Add<SpectatorCam>();
    place.Owner().AddChild(Name("Camera")).at = {3, 4, 5};
    view.dashCam = 2;
    place.priority = 100; // never goes on board by itself
    for (const int left : {1, 0, 0}) {
        place.MakeCurrent(view);
        EXPECT_EQ(view.dashCam + view.shoulderCam, left);
    }
    EXPECT_EQ(view.spectatorCamPos, Vec3(3, 4, 5));
    place.priority = 0;
    place.MakeCurrent(view);
    EXPECT_GE(view.dashCam + view.shoulderCam, 2);
    EXPECT_EQ(view.dashCam * view.shoulderCam, 0) << "one of them at a time";
}
} // namespace
