// Thumbs on the game's own touch controls.
#include "game/input/touch.h"
#include "engine/canvas/button.h"
#include "game/input/detector.h"
#include "game/input/types.h"
#include "game/tweaks/settings.h"
#include "tests/engine/canvas/desk.h"

namespace {
class Thumbs : public Desk {
protected:
    Loader game{world, types, "content"};
    Input& input = world.Use<Input>();
    DeviceState devices;
    Object* touch = nullptr;

    Thumbs() {
        AddInputTypes(types);
        AddPlayerTypes(types);
        devices.screen = {1280, 720};
        input.read = [this]() -> const DeviceState& { return devices; };
        input.Use(game.Template("input.Controls"));
        TWK::RunningOnMobile = 1;
        TWK::MouseControllerHide = 0;
        ControllerDetector::keyboardInUse = false;
        touch = &game.Load("input.Touch", Lay(""));
        EXPECT_EQ(game.complaints, std::vector<std::string>());
        Frames(3);
    }
    ~Thumbs() override { TWK::RunningOnMobile = TWK::MobileRaceInputMode = 0, TWK::TiltSensitivity = 0; }
    void Frames(int count) {
        for (int i = 0; i < count; ++i)
            Frame(0.02);
    }
    std::string Doing(std::vector<Vec2> thumbs) {
        devices.fingers.clear();
        for (const Vec2& at : thumbs)
            devices.fingers.push_back({static_cast<int>(devices.fingers.size()), at, false, false});
        Frames(20);
        const InputPlayer& player = input.Player(0);
        char text[64];
        std::snprintf(text, sizeof text, "%.1f %.1f%s%s", player.Axis("Steer") + 0.0,
                      player.Axis("Accelerate") + 0.0, player.Held("Boost") ? " boost" : "",
                      player.Held("LeftThumbPress") && player.Held("RightThumbPress") ? " both" : "");
        return text;
    }
    Vec2 Middle(const char* path) {
        const Ref<Rect> rect = touch->Child(path)->Get<Rect>();
        return Vec2(rect->ToScreen() * Vec3(rect->Size() / 2.0f, 1));
    }
};

TEST_F(Thumbs, TheStickComesToTheThumbAndThePedalsAreBesideIt) {
    TWK::MobileRaceInputMode = 1;
    Frames(2);
    const Vec2 go = Middle("Stick/Pedals/Go"), brake = Middle("Stick/Pedals/Brake"),
               boost = Middle("Stick/Pedals/Boost");
    EXPECT_EQ(Doing({{300, 250}, go}), "0.0 1.0");
    EXPECT_NEAR(glm::distance(Middle("Stick/Joystick"), Vec2(300, 250)), 0, 1);
    EXPECT_EQ(Doing({{300 - 95, 250}, go}), "-1.0 1.0");
    EXPECT_EQ(Doing({{300 + 500, 250}, brake}), "1.0 -1.0") << "the thumb may leave the stick";
    EXPECT_EQ(Doing({{300 + 500, 250}, go, boost}), "1.0 1.0 boost");
    EXPECT_EQ(Doing({}), "0.0 0.0");
    EXPECT_EQ(Doing({{200, 200}}), "0.0 0.0");
    EXPECT_NEAR(glm::distance(Middle("Stick/Joystick"), Vec2(200, 200)), 0, 1) << "it comes again";
}

TEST_F(Thumbs, ZonesSteerAndADeviceThatIsTilted) {
    TWK::MobileRaceInputMode = 2;
    Frames(2);
    EXPECT_EQ(Doing({Middle("Zones/Left")}), "-1.0 0.0");
    EXPECT_EQ(Doing({Middle("Zones/Right"), Middle("Zones/Pedals/Go")}), "1.0 1.0");
    TWK::MobileRaceInputMode = 0;
    EXPECT_EQ(Doing({}), "0.0 0.0");
    TWK::TiltSensitivity = 1;                                // 30 degrees
    devices.pull = Vec3(0.5f, -std::sqrt(0.75f), 0) * 9.81f; // turned like a wheel by 30 degrees
    EXPECT_EQ(Doing({{1200, 100}}), "1.0 1.0");
    devices.pull =
        Vec3(-std::sin(glm::radians(15.0f)), 0, -std::cos(glm::radians(15.0f))); // lies flat, leans by 15
    EXPECT_EQ(Doing({{100, 100}}), "-0.5 -1.0");
    EXPECT_EQ(Doing({{100, 100}, {1200, 100}}), "-0.5 0.0 both");
    TWK::MouseControllerHide = 1; // a pad takes over
    EXPECT_EQ(Doing({{100, 100}}), "0.0 0.0");
    TWK::MouseControllerHide = 0;
}

TEST_F(Thumbs, AFingerBringsThemWhereThereAreKeys) {
    TWK::RunningOnMobile = 0;
    TWK::MobileRaceInputMode = 2;
    const Ref<Object> zones = touch->Child("Zones");
    Frames(2);
    EXPECT_FALSE(zones->Active());
    Doing({{600, 400}});
    Doing({});
    EXPECT_TRUE(zones->Active());
    ControllerDetector::keyboardInUse = true;
    Frames(2);
    EXPECT_FALSE(zones->Active());
    ControllerDetector::keyboardInUse = false;
}
} // namespace
