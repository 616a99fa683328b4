// Players as the game reads them: blocked, with hands changed over, on the keyboard, shaken.
#include "game/input/rumble.h"
#include "game/input/taps.h"
#include "game/input/triggers.h"
#include "game/tweaks/race.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/settings.h"
#include "game/tweaks/story.h"
#include "tests/engine/input/table.h"

namespace {
class Players : public Table {
protected:
    PlayerInputWrapper::Player& first = PlayerInputWrapper::GetPlayer(0);
    std::string shaken;
    Players() {
        devices.pads = {{0, "Pad", "", {}}};
        input.shake = [this](int pad, float left, float right, float) {
            shaken = std::to_string(pad) + ": " + std::to_string(left).substr(0, 3) + " " +
                     std::to_string(right).substr(0, 3);
        };
        Map("Pad", {{"LeftX", "Steer"}});
        Map("Pad", {{"RightX", "Steer"}}).layout = "Swapped";
        Map("Pad", {{"A", "Boost"}}).category = "Menu";
        Map("Keyboard", {{"D", "Steer"}, {"Space", "Boost"}}, {0}).category = "Keys";
        Map("Touch", {{"Steer", "Steer"}, {"Boost", "Boost"}}, {0}).category = "Touch";
        input.Use(controls);
        world.Scene().AddChild(Name("Players")).Add<PlayerInputWrapper>();
    }
    ~Players() override {
        for (const auto& player : PlayerInputWrapper::Players())
            player->blocked = player->keyboardBlocked = false;
        TWK::SwappedControls = TWK::BlockInput = TWK::DisableKeyboardMap = 0;
    }
    float Steer(PadPart part) { // with that stick
        devices.pads[0].parts = {};
        devices.pads[0].parts[part] = 1;
        Frame();
        return first.GetAxis("Steer");
    }
};

TEST_F(Players, ReadNothingUntilTheyAreBoundAndWhileTheyAreBlocked) {
    Hold("Space");
    EXPECT_FALSE(first.GetButton("Boost"));
    first.SetVibration(0, 1, 1);
    Frame();
    EXPECT_TRUE(first.GetButton("Boost"));
    first.Block(true);
    EXPECT_FALSE(first.GetButton("Boost")) << "at once";
    Frame();
    EXPECT_FALSE(input.Player(0).Held("Boost")) << "also for those who read past the facade";
    first.BlockKeyboard(true);
    first.BlockKeyboard(false);
    Frame();
    EXPECT_FALSE(input.Player(0).Held("Boost")) << "the keyboard's own switch does not undo it";
    first.SetVibration(0, 1, 1);
    Frame();
    EXPECT_EQ(shaken, "0: 1.0 0.0");
    first.Block(false);
    Frame();
    EXPECT_TRUE(first.GetButton("Boost"));
    EXPECT_FALSE(first.GetButtonDown("Boost"));
}

TEST_F(Players, TheHandsChangeOverWithTheNextBlockOrPad) {
    Frame();
    EXPECT_EQ(Steer(PadLeftX), 1);
    TWK::SwappedControls = 1;
    EXPECT_EQ(Steer(PadLeftX), 1);
    first.Block(true);
    EXPECT_EQ(Steer(PadRightX), 0);
    first.Block(false);
    EXPECT_EQ(Steer(PadRightX), 1);
    EXPECT_EQ(Steer(PadLeftX), 0);
    Hold("D");
    EXPECT_EQ(Steer(PadLeftX), 1) << "keys have no hands";
    Hold("D", false);
    TWK::SwappedControls = 0;
    const std::vector<Pad> pads = std::exchange(devices.pads, {});
    Frame();
    devices.pads = pads;
    Frame();
    EXPECT_EQ(Steer(PadLeftX), 1);
    TWK::P1ControllerConfig = 1;
    first.Block(false);
    EXPECT_EQ(Steer(PadRightX), 1) << "as he chose it in the settings";
    TWK::P1ControllerConfig = 0;
}

TEST_F(Players, TheBlockerFollowsItsTweaks) {
    auto& blocker = world.Scene().AddChild(Name("Blocker")).Add<InputBlocker>();
    Hold("Space");
    Frame();
    struct Case {
        int block, noKeyboard;
        bool held;
    };
    for (const Case& each :
         {Case{0, 0, true}, {0, 1, false}, {1, 1, false}, {0, 1, false}, {0, 0, true}, {1, 0, false}}) {
        TWK::BlockInput = each.block;
        TWK::DisableKeyboardMap = each.noKeyboard;
        Frame();
        Frame();
        EXPECT_EQ(first.GetButton("Boost"), each.held) << each.block << each.noKeyboard;
    }
    blocker.Destroy(); // a scene ends while its player is blocked
    TWK::BlockInput = 0;
    Frame();
    world.Scene().AddChild(Name("Next blocker")).Add<InputBlocker>();
    Frame();
    Frame();
    EXPECT_TRUE(first.GetButton("Boost"));
}

TEST_F(Players, ATapLetsGoWhateverHappensToItsButton) {
    auto& steer = world.Scene().AddChild(Name("Steer")).Add<ButtonToInputAxis>();
    auto& boost = world.Scene().AddChild(Name("Boost")).Add<ButtonToInputButton>();
    steer.controllerName = boost.controllerName = "Touch";
    steer.axisName = "Steer";
    boost.buttonName = "Boost";
    Frame();
    steer.OnClick();
    boost.OnClick();
    Frame();
    EXPECT_TRUE(first.GetButtonDown("Boost"));
    EXPECT_EQ(first.GetAxis("Steer"), 1);
    Frame();
    EXPECT_FALSE(first.GetButton("Boost"));
    for (int i = 0; i < 6; ++i)
        Frame();
    EXPECT_EQ(first.GetAxis("Steer"), 0) << "after a tenth of a second";
    steer.OnClick();
    boost.OnClick();
    steer.Owner().Switch(false);
    boost.Owner().Switch(false);
    Frame();
    EXPECT_TRUE(first.GetButton("Boost")) << "it was a tap";
    Frame();
    EXPECT_FALSE(first.GetButton("Boost"));
    EXPECT_EQ(first.GetAxis("Steer"), 0);
}

TEST_F(Players, OnlyWhoDrivesWithAPadIsShaken) {
    Frame();
    const auto pulse = [&] {
        Rumble::Vibrate(first, world.clock, 0.4f, Rumble::Side::Right);
        Rumble::Vibrate(first, world.clock, 0.3f, Rumble::Side::All);
        Frame();
        return shaken;
    };
    TWK::Rumble = TWK::MouseControllerHide = 1;
    TWK::RaceState = "Racing";
    EXPECT_EQ(pulse(), "0: 0.3 0.4");
    struct Case {
        int *tweak, off, on;
    };
    for (const Case& each : {Case{&TWK::Rumble, 0, 1},
                             {&TWK::RacePaused, 1, 0},
                             {&TWK::MouseControllerHide, 0, 1},
                             {&TWK::P1KeyboardInput, 1, 0}}) {
        *each.tweak = each.off;
        EXPECT_EQ(pulse(), "0: 0.0 0.0");
        *each.tweak = each.on;
        EXPECT_EQ(pulse(), "0: 0.3 0.4");
    }
    Rumble::StopVibrate();
    Frame();
    EXPECT_EQ(shaken, "0: 0.0 0.0");
    TWK::RaceState = "None";
    EXPECT_EQ(pulse(), "0: 0.0 0.0");
}
} // namespace
