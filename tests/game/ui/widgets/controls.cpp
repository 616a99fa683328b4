// Outputs, controls that change tweaks, and what follows mouse and pad.
#include "engine/animation/types.h"
#include "game/tweaks/career.h"
#include "game/tweaks/race.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/settings.h"
#include "game/ui/widgets/input_visibility.h"
#include "game/ui/widgets/outputs.h"
#include "game/ui/widgets/small_feeds.h"
#include "game/ui/widgets/status_cache.h"
#include "game/ui/widgets/tweak_widgets.h"
#include "tests/game/ui/widgets/screen.h"

namespace {
class Bell : public Component {
public:
    std::string rung;
    void Ring(const std::string& with) { rung += with + " "; }
    static void Describe(Type<Bell>& type) { type.operation("Ring", &Bell::Ring); }
};

class Controls : public WidgetTest {
protected:
    Controls() {
        AddAnimationTypes(types);
        types.add<Bell>();
    }
};

TEST_F(Controls, OutputsTellTheirChain) {
    Object& screen = Make(R"(<Bell/>
        <object name="One"><FO_String chain="Two"><actions call="Bell.Ring"/><actions call="Bell.Ring" with="one"/></FO_String></object>
        <object name="Two"><FO_Basic chain="Three"><actions call="Bell.Ring" with="two"/></FO_Basic></object>
        <object name="Three"><FO_Basic chain="One"><actions call="Bell.Ring" with="three"/></FO_Basic></object>)");
    const auto rung = [&](const char* operation, const char* with) {
        world.Invoke(*screen.Child("One")->Get<FO_Base>(), operation, {with, {}});
        return std::exchange(screen.Get<Bell>()->rung, "");
    };
    EXPECT_EQ(rung("StringAction", "text"), "text one two three text one ") << "a circle ends where it began";
    EXPECT_EQ(rung("IntAction", "3"), "two three ") << "the first one hears texts only";
    EXPECT_EQ(rung("Action", ""), "");
}

TEST_F(Controls, SlidersAndStepsChangeTweaks) {
    TWK::MusicVolume = 0.5f;
    Object& screen = Make(R"(<object name="Label"><Text/></object>
        <object name="Bar"><Slider value="9" step="0"/><TweakSlider valueTweak="MusicVolume" maxVal="2" progressLabel="Label"/></object>
        <object name="None"><TweakAdjuster tweakName="Retries" limits="0 3"/></object>
        <object name="Round"><TweakAdjuster tweakName="Retries" limits="0 3" wrap="yes"/></object>)");
    Slider& slider = *screen.Child("Bar")->Get<Slider>();
    const auto label = [&] {
        Frame();
        return screen.Child("Label")->Get<Text>()->text;
    };
    EXPECT_EQ(label(), "25%");
    slider.Set(1.999f);
    EXPECT_FLOAT_EQ(TWK::MusicVolume, 1.999f);
    EXPECT_EQ(label(), "99%");
    TWK::MusicVolume = 2;
    EXPECT_EQ(label(), "100%");
    EXPECT_EQ(slider.value, 2);
    slider.high = 0;
    EXPECT_EQ(label(), "0%");

    const auto step = [&](const char* which, float amount) {
        screen.Child(which)->Get<TweakAdjuster>()->Modify(amount);
        return TWK::Retries;
    };
    EXPECT_EQ(step("Round", -1), 3);
    EXPECT_EQ(step("None", 1), 3);
    EXPECT_EQ(step("Round", 1), 0);
    EXPECT_EQ(step("None", -1), 0);
    EXPECT_EQ(step("None", 2), 2);
}

TEST_F(Controls, StateMachinesFollowTweaks) {
    TWK::Retries = 2;
    TWK::League = "F3";
    TWK::MusicVolume = 0.25f;
    Object& screen = Make(R"(<Text/><TextFeed_EraNumber/>
        <Machine wholes="Retries, League, State" numbers="Volume" flags="Open">
            <layer><state name="Closed"/><state name="Open"><enter call="SetTweakFromAnim.Enter" with="HeaderActive|1"/></state>
                <go from="Closed" to="Open" when="Open"/></layer></Machine>
        <Animator/><TweakToAnimInt tweakAndAnimName="Retries"/><LeagueNumberToAnimInt intParamName="League"/>
        <ParameterFeed floatTweakName="MusicVolume" parameterName="Volume"/><ShowBuffState state="2"/>
        <SetAnimatorBool boolName="Open"/><SetTweakFromAnim/>)");
    const Animator& machine = *screen.Get<Animator>();
    screen.Get<ShowBuffState>()->SetState(5);
    Frame();
    EXPECT_EQ(machine.Whole("Retries"), 2);
    EXPECT_EQ(machine.Whole("League"), 3);
    EXPECT_EQ(machine.Number("Volume"), 0.25f);
    EXPECT_EQ(screen.Get<Text>()->text, "2000s");
    screen.Switch(false);
    screen.Switch(true);
    EXPECT_EQ(machine.Whole("State"), 5);
    screen.Get<SetAnimatorBool>()->SetBool(true);
    Frame();
    EXPECT_EQ(TWK::HeaderActive, 1);
    TWK::League = "F7";
    Frame();
    EXPECT_EQ(screen.Get<Text>()->text, "");
}

TEST_F(Controls, ComeBackAsTheyWere) {
    Object& screen = Make(R"(<UIStatusCache buttons="On, Off" targetObjects="Seen, Gone"/>
        <object name="On"><Button/></object><object name="Off"><Button usable="no"/></object>
        <object name="Seen"/><object name="Gone" active="no"/>)");
    const auto state = [&] {
        std::string now;
        for (const char* button : {"On", "Off"})
            now += screen.Child(button)->Get<Control>()->usable ? "1" : "0";
        for (const char* object : {"Seen", "Gone"})
            now += screen.Child(object)->Switched() ? "1" : "0";
        return now;
    };
    UIStatusCache& cache = *screen.Get<UIStatusCache>();
    cache.Restore();
    EXPECT_EQ(state(), "1010") << "nothing was remembered yet";
    cache.Disable();
    EXPECT_EQ(state(), "0000");
    cache.Restore();
    EXPECT_EQ(state(), "1010");
    cache.Disable();
    cache.Enable();
    EXPECT_EQ(state(), "1111");
    cache.Restore();
    EXPECT_EQ(state(), "0000");
}

TEST_F(Controls, ThePointerGoesWhenAPadIsUsed) {
    DeviceState devices;
    Input& input = world.Use<Input>();
    input.read = [&]() -> const DeviceState& { return devices; };
    InputMap& map = world.Kept().AddChild(Name("Controls")).Add<InputMap>();
    map.device = "Keyboard"; // stands for a stick
    map.players = {0};
    map.bind = {{"LeftArrow", "UsedController"}};
    input.Use(map.Owner());
    world.Kept().AddChild(Name("Players")).Add<PlayerInputWrapper>();
    TWK::HasKeyboard = 1;
    Object& screen = Make(R"(<object name="Pointer"><Canvas/></object><MouseControllerHide canvas="Pointer"/>
        <object name="Mouse"><ShowHideMouse/><object name="Arrow"/></object>
        <object name="List"><HideByName pattern="Debug"/></object>)");
    const auto shown = [&] {
        Frame();
        Frame();
        return screen.Child("Pointer")->Get<Canvas>()->On();
    };
    EXPECT_TRUE(shown());
    devices.mouse = {5, 5};
    EXPECT_FALSE(shown()) << "where the pointer is when a scene begins does not count";
    devices.mouse = {6, 5};
    EXPECT_TRUE(shown());
    devices.keys.set(static_cast<std::size_t>(KeyNumber("LeftArrow")));
    EXPECT_FALSE(shown());
    devices.buttons[0] = true;
    EXPECT_TRUE(shown());
    TWK::HasKeyboard = 0;
    EXPECT_FALSE(shown());

    EXPECT_FALSE(screen.Child("Mouse/Arrow")->Switched());
    TWK::CursorVisible = 1;
    Object& late = screen.Child("List")->AddChild(Name("Row")).AddChild(Name("MyDebugText"));
    Frame();
    EXPECT_TRUE(screen.Child("Mouse/Arrow")->Switched());
    EXPECT_FALSE(late.Switched());
}
} // namespace
