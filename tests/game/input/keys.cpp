// Player 1 chooses other keys, and finds them again after the next start.
#include "engine/canvas/text.h"
#include "game/core/data/player_file.h"
#include "game/core/data/tweaks.h"
#include "game/core/text/locale.h"
#include "game/input/button_events.h"
#include "game/input/detector.h"
#include "game/input/remap.h"
#include "game/tweaks/settings.h"
#include "tests/engine/input/table.h"

namespace {
class Keys : public Table {
protected:
    using Detector = ControllerDetector;
    const std::string before = "Steer Left=A,Steer Right=D,Boost=Space,RightStickX +=L";
    Keys() {
        Map("Keyboard",
            {{"A", "Steer", -1, "Steer Left"},
             {"D", "Steer", 1, "Steer Right"},
             {"Space", "Boost", 1, "Boost"},
             {"L", "RightStickX", 1, "RightStickX +"}},
            {0});
        input.Use(controls);
        PlayerFile::Open(world);
        world.Scene().AddChild(Name("Language")).Add<Locale>();
        TWK::DefaultKeybinds = "";
        world.Scene().AddChild(Name("Detector")).Add<Detector>();
    }
    ~Keys() override { PlayerFile::DeleteAllKeysStartingWith("KEYBINDS"); }
    std::string Shown(const std::string& tweak) { return Tweaks::AsString(tweak); }
};

TEST_F(Keys, SavedOnesCountFromTheFirstSetUpOn) {
    PlayerFile::SetString("KEYBINDS",
                          "Steer Left=Q,nonsense,Boost=NoSuchKey,Unheard=Z,RightStickX +=UpArrow");
    Detector::Initialise();
    EXPECT_EQ(Detector::BindingString(), "Steer Left=Q,Steer Right=D,Boost=Space,RightStickX +=UpArrow");
    EXPECT_EQ(Shown("Bind_RightStickX_Plus"), "UpArrow");
    EXPECT_EQ(Shown("Bind_Unheard"), "Z");
    Detector::Initialise(); // another scene
    world.Scene().AddChild(Name("Tweaks")).Add<Tweaks>().SaveGlobals();
    EXPECT_EQ(PlayerFile::GetString("KEYBINDS"), Detector::BindingString());
    Detector::DefaultBindings();
    EXPECT_EQ(Detector::BindingString(), before);
    Detector::RevertBindings();
    EXPECT_EQ(Detector::GetKeybind("Steer Left"), KeyNumber("Q"));
    EXPECT_EQ(Detector::GetKeybind("Unheard"), 0);
    Locale::Set("[KB_UPARROW]", "Up");
    Detector::RefreshAllBindings();
    EXPECT_EQ(Shown("Bind_RightStickX_Plus"), "Up");
}

TEST_F(Keys, ATakenKeyChangesPlaces) {
    Detector::Initialise();
    Detector::RebindKey("Boost", KeyNumber("D"));
    EXPECT_EQ(Detector::BindingString(), "Steer Left=A,Steer Right=Space,Boost=D,RightStickX +=L");
    EXPECT_EQ(Shown("Bind_Steer_Right"), "Space");
    Detector::RebindKey("Unheard", KeyNumber("A"));
    EXPECT_EQ(Detector::GetKeybind("Steer Left"), KeyNumber("A"));
}

TEST_F(Keys, TheQuestionTakesTheNextKeyThatGoesDown) {
    Detector::Initialise();
    Locale::Set("[Boost]", "More speed");
    Object& screen = world.Scene().AddChild(Name("Screen"));
    Object& prompt = screen.AddChild(Name("Prompt"));
    Text& action = prompt.AddChild(Name("Action")).Add<Text>();
    prompt.Switch(false);
    auto& remap = screen.Add<KeyboardRemap>();
    remap.keypressPrompt = prompt;
    remap.permittedKeys = {{"B", "B"}, {"Return", "Return"}, {"Return", "X"}};
    const auto tap = [&](const char* key) {
        Hold(key);
        Frame();
        Hold(key, false);
        Frame();
    };
    Hold("Return"); // which chose the entry
    Frame();
    remap.RemapKey("Boost");
    EXPECT_TRUE(prompt.Active() && keyIsAwaited);
    EXPECT_EQ(action.text, "More speed");
    for (int i = 0; i < 3; ++i)
        Frame();
    tap("Z"); // not permitted
    EXPECT_TRUE(prompt.Active());
    tap("B");
    EXPECT_FALSE(prompt.Active() || keyIsAwaited);
    EXPECT_EQ(Detector::GetKeybind("Boost"), KeyNumber("B"));
    Hold("Return", false);
    Frame();
    remap.RemapKey("Boost");
    remap.RemapKey("Steer Left"); // another question takes its place
    tap("Return");
    EXPECT_EQ(Detector::BindingString(), "Steer Left=Return,Steer Right=D,Boost=B,RightStickX +=L");
    remap.RemapKey("Boost");
    tap("Escape");
    EXPECT_FALSE(prompt.Active());
    remap.RemapKey("Boost");
    screen.Switch(false); // the screen is left
    EXPECT_FALSE(keyIsAwaited);
    EXPECT_EQ(Detector::GetKeybind("Boost"), KeyNumber("B"));
}

TEST_F(Keys, SignsFollowWhatAPlayerHolds) {
    Detector& detector = *Detector::inst;
    detector.touchMap = {{"[P1_CONTINUE]", "Tap"}};
    detector.p1keyboardMap = {{"[P1_CONTINUE]", "Return"}};
    detector.p1XBoxMap = {{"[P1_CONTINUE]", "[GREEN]"}, {"[P1_BACK]", "B"}, {"[P1_TURN_WHEEL]", "Stick"}};
    detector.Autofill();
    Locale::Set("[GREEN]", "A");
    TWK::RunningOnMobile = TWK::HasKeyboard = 1;
    Detector::Initialise();
    const auto sign = [&] {
        Frame();
        return Locale::Get("[P1_CONTINUE]");
    };
    EXPECT_EQ(sign(), "Tap");
    Hold("D");
    EXPECT_EQ(sign(), "Return");
    Hold("D", false);
    devices.fingers = {{1, Vec2(5), true, false}};
    EXPECT_EQ(sign(), "Tap");
    devices.fingers.clear();
    devices.pads = {{0, "Pad", "", {}}, {1, "Pad", "", {}}};
    TWK::MouseControllerHide = 1; // somebody used it
    EXPECT_EQ(sign(), "A");
    EXPECT_EQ(Locale::Get("[P2_BACK]"), "B");
    for (const bool wheel : {true, false}) {
        devices.pads[0].wheel = wheel;
        Frame();
        Detector::RefreshLocalisation();
        EXPECT_EQ(Locale::Get("[P1_TURN_WHEEL]") == "Stick", !wheel);
        EXPECT_EQ(Locale::Get("[P2_TURN_WHEEL]"), "Stick");
    }
    TWK::MouseControllerHide = 0;
    EXPECT_EQ(sign(), "Tap");
    detector.lowSensitivityCurve.keys = {{-1, -0.5f}, {1, 0.5f}};
    detector.highSensitivityCurve.keys = {{-1, -1}, {1, 1}};
    EXPECT_FLOAT_EQ(Detector::ApplySensitivityCurves(0.5f, 0.5f), 0.375f);
    EXPECT_FLOAT_EQ(Detector::ApplySensitivityCurves(-1, 1.7f), -1);
    EXPECT_FLOAT_EQ(Detector::ApplySensitivityCurves(-1, -0.2f), -0.5f);
    TWK::RunningOnMobile = TWK::HasKeyboard = 0;
}
} // namespace
