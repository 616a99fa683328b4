// The signs of buttons follow what the player holds, and can be pressed.
#include "engine/canvas/hand.h"
#include "engine/input/input.h"
#include "game/input/taps.h"
#include "game/ui/widgets/device_signs.h"
#include "tests/game/ui/widgets/screen.h"

namespace {
using Signs = ControllerDetector::Signs;

class SignsTest : public WidgetTest {
protected:
    DeviceState devices;
    ~SignsTest() override { ControllerDetector::signs = Signs::Keys; }
};

TEST_F(SignsTest, EachDeviceSeesItsOwn) {
    Object& screen =
        Make("<Canvas/><object name='Hint'><Rect/><DeviceSigns keys='Sign, Sign/Box' pad='Sign'/>"
             "<object name='Sign'><object name='Box'/></object></object>");
    const Ref<Object> hint = screen.Child("Hint"), sign = hint->Child("Sign");
    const struct {
        Signs device;
        bool sign, box;
    } table[] = {{Signs::Keys, true, true}, {Signs::Pad, true, false}, {Signs::Fingers, false, false}};
    for (const auto& [device, signThere, boxThere] : table) {
        ControllerDetector::signs = device;
        Frame();
        EXPECT_EQ(sign->Switched(), signThere);
        EXPECT_EQ(sign->Child("Box")->Switched(), boxThere);
        EXPECT_EQ(hint->Get<Rect>()->free, device == Signs::Fingers) << "what is not there takes no room";
    }
}

TEST_F(SignsTest, APressDoesWhatTheButtonDoes) {
    types.add<ButtonToInputButton>();
    Input& input = world.Use<Input>();
    input.read = [this]() -> const DeviceState& { return devices; };
    Object& controls = world.Scene().AddChild(Name("Controls"));
    InputMap& map = controls.Add<InputMap>();
    map.device = "Touch";
    map.bind = {{"UIBack", "UIBack"}, {"UISelect", "UISelect"}};
    map.players = {0};
    input.Use(controls);
    std::string hints = "<Canvas/>";
    for (const auto& [action, x] : {std::pair("UIBack", "0"), std::pair("UISelect", "200")})
        hints += std::string("<object name='Hint'><Rect position='") + x +
                 " 0' size='100 70'/><ButtonHint does='" + action +
                 "'><onPress call='ButtonToInputButton.OnClick'/></ButtonHint><ButtonToInputButton "
                 "controllerName='Touch' buttonName='" +
                 action + "'/></object>";
    Object& screen = Make(hints);
    Frame();
    Hand& hand = world.Use<Screen>().HandOf(0);
    world.Use<Screen>().Lay();
    for (const auto& [action, x] : {std::pair("UIBack", 640), std::pair("UISelect", 840)}) {
        hand.Point(Vec2(x, 360));
        EXPECT_EQ(hand.Selected(), nullptr) << "it is for the pointer alone";
        hand.Press();
        hand.Release();
        int heard = 0;
        for (int i = 0; i < 5; ++i) {
            Frame();
            heard += input.Player(0).Pressed(action);
        }
        EXPECT_EQ(heard, 1) << action;
    }
    static_cast<void>(screen);
}
} // namespace
