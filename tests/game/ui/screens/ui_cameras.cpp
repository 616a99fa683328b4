// Cameras whose pictures are shown on a screen.
#include "game/ui/screens/ui_cameras.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/screen.h"
#include "engine/scene/world.h"
#include <gtest/gtest.h>

namespace {
TEST(UICameras, TheLargestRectangleDecidesAndNobodyShownCostsNothing) {
    World world;
    world.Use<Screen>().SetSize(1280, 720);
    Camera& camera = world.Scene().AddChild(Name("Eye")).Add<Camera>();
    world.Scene().AddChild(Name("Pool")).Add<UICameraTexturePool>();
    Object& canvas = world.Scene().AddChild(Name("Canvas"));
    canvas.Add<Canvas>();
    const auto show = [&](const char* name, Vec2 size) -> Object& {
        Object& object = canvas.AddSleeping(Name(name));
        object.Add<Rect>().size = size;
        object.Add<UICamera>().myCamera = camera;
        object.Wake();
        return object;
    };
    Object &one = show("One", {300, 200}), &other = show("Other", {320, 180});
    const auto frames = [&] {
        for (int i = 0; i < 3; ++i) {
            world.Frame(1.0 / 60);
            world.Use<Screen>().Update(1280, 720);
        }
    };
    frames();
    const auto picture = camera.picture;
    ASSERT_TRUE(picture);
    EXPECT_EQ(glm::ivec2(picture->Width(), picture->Height()), glm::ivec2(320, 200));
    EXPECT_EQ(one.Get<Picture>()->texture, picture);
    other.Get<Rect>()->size = {326, 180};
    frames();
    EXPECT_EQ(camera.picture, picture) << "a few pixels are no reason for another one";
    one.Switch(false);
    other.Switch(false);
    frames();
    EXPECT_FALSE(camera.picture);
    EXPECT_FALSE(camera.On());
    one.Switch(true);
    frames();
    EXPECT_TRUE(camera.On());
}

TEST(UICameras, TheViewFollowsTheShapeOfTheScreen) {
    World world;
    FOVByRatio& lens = world.Scene().AddChild(Name("Eye")).Add<FOVByRatio>();
    lens.fovByRatioData = {{{16, 9}, 50, false}, {{4, 3}, 60, true}};
    lens.OnCreated();
    const std::pair<float, float> table[] = {{1.2f, 60}, {1.5f, 56.25f}, {2, 50}};
    for (const auto& [aspect, fov] : table)
        EXPECT_NEAR(lens.For(aspect), fov, 0.01f) << aspect;
}
} // namespace
