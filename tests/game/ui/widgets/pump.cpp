// Who is asked, when, and what happens to the others when one fails.
#include "game/core/data/career.h"
#include "game/ui/widgets/doodad.h"
#include "tests/game/ui/widgets/screen.h"

namespace {
std::string asked;

class Probe : public Doodad {
public:
    std::string name;
    bool fails = false;
    void Initialise() override { asked += "+" + name; }
    void Pump() override {
        asked += name;
        if (fails)
            throw Fault("no idea");
    }
    static void Describe(Type<Probe>& type) {
        type.base<Doodad>().field("name", &Probe::name).field("fails", &Probe::fails);
    }
};

class Pumps : public WidgetTest {
protected:
    Pumps() { types.add<Probe>(); }
    std::string Asked() { return std::exchange(asked, ""); }
    std::string NextFrame() {
        Frame();
        return Asked();
    }
};

TEST_F(Pumps, AskAllBelowInTheOrderOfTheTreeAlsoHiddenOnes) {
    Object& screen = Make(R"(
        <Probe name="a"/><DoodadPump/>
        <object name="Late"><Probe name="l" latePump="yes"/></object>
        <object name="Hidden" active="no"><Probe name="b"/><object><Probe name="c"/></object></object>
        <object name="Last"><Probe name="d"/></object>)");
    EXPECT_EQ(Asked(), "+a+l+b+c+dabcdl") << "all at once when it is made";
    EXPECT_EQ(NextFrame(), "abcdl");

    screen.Get<DoodadPump>()->Prewarm();
    screen.Find("Hidden")->Destroy();
    EXPECT_EQ(Asked(), "");
    Frame();
    Asked();
    EXPECT_EQ(NextFrame(), "adl") << "what is gone does not hold up the others";

    Object& copy = world.Copy(*screen.Find("Last"), screen);
    DoodadPump::Adopt(copy);
    DoodadPump::Adopt(copy);
    EXPECT_EQ(Asked(), "+d");
    EXPECT_EQ(NextFrame(), "addl");
    screen.Switch(false);
    EXPECT_EQ(NextFrame(), "");
    CareerData::onInputMethodKnown.Call("");
    EXPECT_EQ(Asked(), "");
}

TEST_F(Pumps, PrepareAndAskTheirOwnWithinOthers) {
    Context::Box("RC1", &somebody);
    Context::Box("RC2", nullptr);
    somebody.answers["ShowReset"] = 1;
    const std::string rule = R"(<object name="Reset"><SetGelDotVis condition="ShowReset=1"/></object>)";
    Object& screen = Make(R"(<DoodadPump prepContext="RC1"/><object name="Two"><DoodadPump prepContext="RC2"/>
        <Probe name="t"/>)" +
                          rule + "</object><object name=\"One\">" + rule + "</object>");
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(screen.Child("Two/Reset")->Switched());
        EXPECT_TRUE(screen.Child("One/Reset")->Switched());
        Frame();
    }
    Asked();
    screen.Child("Two")->Switch(false);
    EXPECT_EQ(NextFrame(), "t") << "on the object of the inner pump, it belongs to the outer one";
}

TEST_F(Pumps, OneThatFailsEndsItsPass) {
    Object& screen = Make(R"(<DoodadPump/><ForcePumpWhenInputKnown/>
        <object name="One"><Probe name="a"/></object><object name="Two"><Probe name="b" fails="yes"/></object>
        <object name="Three"><Probe name="c"/></object><object><Probe name="l" latePump="yes"/></object>)");
    Asked();
    errors.clear();
    EXPECT_EQ(NextFrame(), "abl");
    EXPECT_EQ(errors, "Pump Failure!\nException in Doodad Two (Probe): no idea\n"
                      "Screen, DoodadPump, frame: no idea\n");
    screen.Find("Two")->Get<Probe>()->fails = false;
    CareerData::onInputMethodKnown.Call("");
    EXPECT_EQ(Asked(), "abcl");
}
} // namespace
