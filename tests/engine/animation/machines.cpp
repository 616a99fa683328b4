// State machines from content, moved through time.
#include "engine/animation/animator.h"
#include "engine/animation/clips.h"
#include "engine/animation/types.h"
#include "engine/base/log.h"
#include "engine/scene/loader.h"
#include <fstream>
#include <gtest/gtest.h>

namespace {
// A target for the clips, which reach it only through the names registered in Describe. Each call
// of Hear appends to heard, so one string tells both which calls came and in which order.
class Lamp : public Component {
public:
    float light = 1;
    Colour colour;
    std::string word = "first";
    std::string heard;
    void Hear(std::string what) { heard += what; }
    static void Describe(Type<Lamp>& type) {
        type.field("light", &Lamp::light).field("colour", &Lamp::colour).field("word", &Lamp::word);
        type.operation("Hear", &Lamp::Hear);
    }
};

class Theatre : public testing::Test {
protected:
    // The fixture's address in the name keeps the folders of two living fixtures in one process
    // apart. Order matters below: loader is built from world, types and folder, so these stand
    // before it, and errors stands before the listener that fills it.
    std::filesystem::path folder = std::filesystem::temp_directory_path() /
                                   ("animation-" + std::to_string(reinterpret_cast<std::uintptr_t>(this)));
    World world;
    Types types;
    Loader loader{world, types, folder};
    std::vector<std::string> errors;
    // Keeps error lines only, so that a test can demand an empty list at its end whatever else was
    // logged.
    LogListener listener{[this](Level level, std::string_view text) {
        if (level == Level::Error)
            errors.emplace_back(text);
    }};

    Theatre() {
        types.add<Lamp, Shape>();
        AddAnimationTypes(types);
    }
    ~Theatre() override { std::filesystem::remove_all(folder); }

    // The name may hold folders, as in "animation/Door", and they are made first. The stream is a
    // temporary, so the file is closed and complete when the statement ends and can be loaded
    // right after.
    void Write(const std::string& name, const std::string& content) {
        std::filesystem::create_directories((folder / name).parent_path());
        std::ofstream(folder / (name + ".xml")) << content;
    }
    // A lamp with an animator and a part below it.
    Object& Put(const std::string& inside) {
        // The tested component comes after Lamp in the same object, and Part is a child, which
        // clips reach by the path "Part/Object".
        Write("Lamp", "<object name='Lamp'><Lamp/>" + inside + "<object name='Part'/></object>");
        Object& lamp = loader.Load("Lamp", world.Scene());
        EXPECT_EQ(loader.complaints, std::vector<std::string>());
        return lamp;
    }
    // Runs whole frames of 0.05, rounding a remainder up. The margin of 0.001 swallows what
    // repeated subtraction leaves over: 0.15 gives three frames, not a fourth for a tiny rest.
    void Pass(double seconds) {
        for (; seconds > 0.001; seconds -= 0.05)
            world.Frame(0.05);
    }
};

// Swing moves a number, a place, a word and a switch at once and calls Hear at 0 and 0.1. A go
// without from also leaves Closed, its conditions split by a comma must hold together, and
// after='1' waits for the clip's end. Set takes its place in Fade from Level instead of from time.
// The &lt; is needed because this is XML.
constexpr const char* Door =
    R"(<object><Machine flags='Open' triggers='Bump' numbers='Level=0.5' wholes='State'>
    <clip name='Swing' length='0.2'>
        <move what='Lamp.light' keys='0: 1, 0.2: 5'/>
        <move what='Part/Object.at' keys='0: 0 0 0, 0.2: 4 0 0'/>
        <move what='Lamp.word' keys='0: going, 0.1: gone'/>
        <move what='Part/Object.active' keys='0: no'/>
        <act at='0' call='Lamp.Hear' with='a'/><act at='0.1' call='Lamp.Hear' with='b'/></clip>
    <clip name='Shake' length='0.1' loop='yes'><move what='Lamp.light' keys='0: 10, 0.1: 10'/><act at='0.1' call='Lamp.Hear' with='.'/></clip>
    <clip name='Fade' length='1'><move what='Lamp.light' keys='0: 0, 1: 100'/></clip>
    <layer>
        <state name='Closed'><enter call='Lamp.Hear' with='c'/></state>
        <state name='Open' clip='Swing'/>
        <state name='Back' clip='Swing' speed='-1'/>
        <state name='Shaken' clip='Shake'/>
        <state name='Set' clip='Fade' by='Level'/>
        <go from='Closed' to='Open' when='Open'/>
        <go from='Open' to='Back' when='not Open' after='1'/>
        <go from='Back' to='Closed' after='1'/>
        <go to='Shaken' when='Bump, State&lt;=2'/>
        <go from='Closed' to='Set' when='State=3' time='0.2'/>
    </layer></Machine></object>)";

TEST_F(Theatre, MachinesGoFromStateToState) {
    Write("animation/Door", Door);
    Object& top = Put("<Animator machine='animation.Door'/>");
    const Ref<Animator> door = top.Get<Animator>();
    const Ref<Lamp> lamp = top.Get<Lamp>();
    Object& part = *top.Child("Part");
    Pass(0.1);
    EXPECT_TRUE(door->Is("Closed"));
    EXPECT_EQ(lamp->heard, "c");

    // One of the three frames goes to the change of state, so the clip stands at 0.1 of 0.2: light
    // is 1 + 4 * 0.5 = 3, and x is 4 * 0.5 = 2. The key and the act at exactly 0.1 already count,
    // hence "gone" and the b after a.
    door->SetFlag("Open", true);
    Pass(0.15);
    EXPECT_TRUE(door->Is("Open"));
    EXPECT_NEAR(lamp->light, 3, 0.01);
    EXPECT_NEAR(part.at.x, 2, 0.01);
    EXPECT_EQ(lamp->word, "gone");
    EXPECT_FALSE(part.Switched());
    EXPECT_EQ(lamp->heard, "cab");
    EXPECT_NEAR(door->Progress(), 0.5f, 0.01f);
    // The way back needs both the lowered flag and the clip's end. At 0.15 of 0.2 the door is
    // still Open, and only the next frames bring it to Back.
    door->SetFlag("Open", false);
    Pass(0.05);
    EXPECT_TRUE(door->Is("Open")) << "goes to its end first";
    Pass(0.1);
    EXPECT_TRUE(door->Is("Back"));
    EXPECT_GT(lamp->light, 3) << "backwards from the end";
    // Back has no condition but its end, so it runs through and falls into Closed by itself.
    // Closed has no clip, and everything Swing moved returns to its value from before.
    Pass(0.25);
    EXPECT_TRUE(door->Is("Closed"));
    EXPECT_EQ(lamp->light, 1) << "a state that moves nothing leaves things as they were";
    EXPECT_EQ(lamp->word, "first");
    EXPECT_TRUE(part.Switched());
    lamp->light = 7;
    Pass(0.1);
    EXPECT_EQ(lamp->light, 7) << "who stands still leaves code its will";

    // Entering Closed again has called Hear, so the record is emptied before the rounds are
    // counted.
    lamp->heard.clear();
    door->Trigger("Bump");
    // Five frames, one of them for the change, leave 0.2 for a loop of 0.1: two rounds, two dots.
    Pass(0.25);
    EXPECT_TRUE(door->Is("Shaken"));
    EXPECT_EQ(lamp->light, 10);
    EXPECT_EQ(lamp->heard, "..") << "once a round";
    // With State at 5 the Bump fails State<=2, and State=3 does not hold either, so Closed stays.
    // Play is needed to get there, since no go leads out of Shaken.
    door->SetWhole("State", 5);
    door->Play("Closed");
    door->Trigger("Bump");
    Pass(0.05);
    EXPECT_TRUE(door->Is("Closed"));
    door->SetWhole("State", 3);
    // Again one frame changes state and two advance the mix, 0.1 of its 0.2. Level 0.5 puts Fade
    // at 50, and 1 + (50 - 1) / 2 = 25.5. The mix starts from 1, not from the 7 written by hand
    // earlier.
    Pass(0.15);
    EXPECT_TRUE(door->Changing());
    EXPECT_NEAR(lamp->light, 25.5, 0.1) << "half way from 1 to what the number says";
    // Level is followed while the state is on: once the mix is over, 0.2 of 100 gives 20.
    door->SetNumber("Level", 0.2f);
    Pass(0.15);
    EXPECT_FALSE(door->Changing());
    EXPECT_NEAR(lamp->light, 20, 0.1);
    EXPECT_EQ(errors, std::vector<std::string>());
}

TEST_F(Theatre, AHiddenMachineForgets) {
    Write("animation/Door", Door);
    Object& top = Put("<Animator machine='animation.Door'/>");
    const Ref<Animator> door = top.Get<Animator>();
    const Ref<Lamp> lamp = top.Get<Lamp>();
    // No frame has run yet, so Play itself must write the values: half of Swing is 1 + 4 * 0.5 =
    // 3.
    EXPECT_TRUE(door->Play("Open", -1, 0.5f));
    EXPECT_NEAR(lamp->light, 3, 0.01) << "shown at once";
    door->speed = 0;
    Pass(0.3);
    EXPECT_NEAR(lamp->light, 3, 0.01) << "held";
    // SetProgress writes at once too. No frame may follow while the door is on, for at its end and
    // with Open unset the go to Back would be due.
    door->SetProgress(1);
    EXPECT_NEAR(lamp->light, 5, 0.01);
    door->Switch(false);
    EXPECT_NEAR(lamp->light, 5, 0.01) << "holds still while only itself is off";
    door->Switch(true);
    // Switching off the whole object, unlike the component alone, gives light back its first
    // value.
    top.Switch(false);
    EXPECT_EQ(lamp->light, 1);
    // While the object is off, the trigger and the flag are dropped and Play refuses. Had either
    // been kept, the frames after switching on would lead to Shaken or Open instead of Closed.
    door->Trigger("Bump");
    door->SetFlag("Open", true);
    EXPECT_FALSE(door->Play("Open"));
    EXPECT_EQ(door->Now(), "");
    top.Switch(true);
    door->speed = 1;
    Pass(0.1);
    EXPECT_TRUE(door->Is("Closed"));
    EXPECT_EQ(errors, std::vector<std::string>());
    // Three calls with a misspelt name make two errors: one for the state, and one for the flag
    // although it is set twice.
    EXPECT_FALSE(door->Play("Opne"));
    door->SetFlag("Opne", true);
    door->SetFlag("Opne", true);
    EXPECT_EQ(errors.size(), 2u) << "what is missing is said once";
}

TEST_F(Theatre, LayersLieOverOneAnother) {
    Object& top = Put(R"(<Machine real='yes'>
        <clip name='Low'><move what='Lamp.light' keys='0: 10'/><move what='Lamp.colour' keys='0: #ff0000'/></clip>
        <clip name='High'><move what='Lamp.light' keys='0: 0, 1: 20'/></clip>
        <layer><state name='One' clip='Low'/></layer>
        <layer weight='0.5'><state name='Two' clip='High'/><state name='Rest'/></layer></Machine><Animator/>)");
    const Ref<Animator> both = top.Get<Animator>();
    const Ref<Lamp> lamp = top.Get<Lamp>();
    // Held until the test ends, so game time stands still in every Pass below. The machine moves
    // on because it is marked real='yes'.
    const TimeHold pause = world.clock.Hold();
    Pass(1);
    EXPECT_NEAR(lamp->light, 15, 0.01) << "half of 10, half of 20, while the game is paused";
    // At full weight the upper layer hides the lower one: 0 * 10 + 1 * 20 = 20.
    both->SetWeight(1, 1);
    Pass(0.05);
    EXPECT_NEAR(lamp->light, 20, 0.01);
    // Rest has no clip, so its layer covers nothing even at weight 1, and Low shows through
    // without a frame passing. Colour is moved by Low alone and was never touched by the layer
    // above.
    both->Play("Rest");
    EXPECT_NEAR(lamp->light, 10, 0.01);
    EXPECT_EQ(lamp->colour, (Colour{1, 0, 0, 1}));
}

TEST_F(Theatre, SingleClipsAreSteeredByHand) {
    Object& top = Put(R"(<Clips>
        <clip name='Sun' length='1'><move what='Lamp.light' keys='0: 0, 1: 10'/></clip>
        <clip name='Rain'><move what='Lamp.light' keys='0: 20'/></clip>
        <clip name='Night'><move what='Lamp.light' keys='0: 100'/></clip></Clips>)");
    const Ref<Clips> sky = top.Get<Clips>();
    const Ref<Lamp> lamp = top.Get<Lamp>();
    // Both share layer 0 and stand still at speed 0, Sun at its end: 0.25 * 10 + 0.75 * 20 = 17.5.
    sky->Of("Sun") = {true, 0, 0.25f, 0, 1};
    sky->Of("Rain") = {true, 0, 0.75f, 0, 0};
    Pass(0.05);
    EXPECT_NEAR(lamp->light, 17.5, 0.01) << "a quarter of 10, the rest of 20";
    // Night lies one layer higher and takes half of the result: 0.5 * 17.5 + 0.5 * 100 = 58.75.
    sky->Of("Night") = {true, 1, 0.5f, 0, 0};
    Pass(0.05);
    EXPECT_NEAR(lamp->light, 58.75, 0.01) << "half of the layer above";
    sky->StopAll();
    sky->Play("Sun");
    // Sun was given speed 0 and weight 0.25 above; with both at 1 it runs and counts in full.
    sky->Of("Sun").speed = 1;
    sky->Of("Sun").weight = 1;
    Pass(0.5);
    EXPECT_NEAR(lamp->light, 5, 0.01);
    EXPECT_TRUE(sky->Playing("Sun"));
    // This goes past the clip's length of 1. It no longer counts as playing, yet its last value
    // remains.
    Pass(1);
    EXPECT_FALSE(sky->Playing("Sun"));
    EXPECT_EQ(lamp->light, 10) << "stays at its end";
}

TEST_F(Theatre, MaterialsAreMovedToo) {
    // The names after "Shape." are read back through Own() below, not as fields of Shape. The
    // start attribute sets the clip going without a call.
    Object& top = Put("<Shape mesh='box'/><Clips start='Wear'><clip name='Wear' length='1'><move "
                      "what='Shape._Wear' keys='0: 0, 1: 1'/>"
                      "<move what='Shape._Color' keys='0: #000000, 1: #ffffff'/></clip></Clips>");
    const Ref<Shape> shape = top.Get<Shape>();
    Pass(0.5);
    EXPECT_NEAR(shape->Own().Number(Name("_Wear")), 0.5f, 0.01f);
    EXPECT_NEAR(shape->Own().GetColour(Name("_Color")).green, 0.5f, 0.01f);
    EXPECT_EQ(errors, std::vector<std::string>());
}

TEST_F(Theatre, CallsMayPullTheMachineAway) {
    Object& top =
        Put(R"(<Machine triggers='Go'><clip name='Bang' length='0.1'><act call='Animator.Play' with='Bang'/>
        <act at='0.1' call='Animator.Trigger' with='Go'/></clip>
        <layer><state name='Rest'/><state name='Round'><enter call='Animator.Play' with='Round'/></state><state name='Bang' clip='Bang'/>
        <go from='Bang' to='Rest' when='Go'/></layer></Machine><Animator/>)");
    const Ref<Animator> animator = top.Get<Animator>();
    // Entering Round plays Round, which enters it again. The ring must be cut with a single error
    // instead of recursing without end.
    animator->Play("Round");
    EXPECT_EQ(errors.size(), 1u) << "a ring of calls ends";
    // Here the clip restarts itself and pulls the trigger that leaves its own state, so the
    // machine changes while its calls are still being made.
    animator->Play("Bang");
    Pass(0.5);
    // After the object is gone a frame must still pass without harm, and the Ref must read as
    // empty.
    top.Destroy();
    Pass(0.1);
    EXPECT_FALSE(animator);
}

TEST_F(Theatre, MistakesInMachinesAreFound) {
    // Each pair is a faulty layer and the end of the complaint it must cause.
    const std::pair<const char*, const char*> cases[] = {
        {"<layer><state name='A' clip='Swng'/></layer>", "no clip 'Swng'; did you mean 'Swing'?"},
        {"<layer><state name='A'/><go to='B'/></layer>", "no state 'B'"},
        {"<layer><state name='A'/><go to='A' when='Opn'/></layer>",
         "no parameter 'Opn'; did you mean 'Open'?"},
        {"<layer><state name='A'><enter call='Lamp.Heer'/></state></layer>", "no operation 'Lamp.Heer'"},
    };
    int number = 0;
    for (const auto& [layer, wrong] : cases) {
        const std::string name = "animation/M" + std::to_string(++number);
        Write(name, std::string("<object><Machine flags='Open'><clip name='Swing'/>") + layer +
                        "</Machine></object>");
    }
    // One more mistake, in a clip outside any machine: Lamp has no field "lite". It is the + 1 in
    // the count below.
    Write(
        "Lamp",
        "<object><Lamp/><Clips><clip name='X'><move what='Lamp.lite' keys='0: 1'/></clip></Clips></object>");
    loader.CheckAll();
    // The exact count also shows that no mistake drags a second complaint behind it.
    ASSERT_EQ(loader.complaints.size(), std::size(cases) + 1);
    for (const auto& [layer, wrong] : cases)
        EXPECT_TRUE(std::ranges::any_of(loader.complaints, [&](const std::string& line) {
            // Only the ending is compared, which leaves the start of the line open.
            return line.ends_with(wrong);
        })) << wrong;
}
} // namespace
