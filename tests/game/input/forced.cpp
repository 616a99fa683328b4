// Buttons that code presses, and what shows while something is pointed at.
#include "game/input/forced.h"
#include "tests/engine/canvas/desk.h"

namespace {
class Forced : public Desk {
protected:
    Forced() { types.add<ForceButton, HoverTrigger>(); }
    static float Value(Object& button) { return button.Get<Counter>()->value; }
};

TEST_F(Forced, OnePressAtATimeOverTwoFrames) {
    Object& top = Lay(
        "<each name='One, Two' x='-200, 200'><object name='$name'><Rect position='$x 0' size='80 40'/>"
        "<Button><onPress call='Counter.Add' with='1'/></Button><Counter/><ForceButton/></object></each>");
    Object &one = *top.Child("One"), &two = *top.Child("Two");
    one.Get<ForceButton>()->Press();
    two.Get<ForceButton>()->Press();
    EXPECT_EQ(one.Get<Button>()->Now(), Control::State::Pressed);
    EXPECT_EQ(Value(one), 0);
    Frame();
    Frame();
    EXPECT_EQ(Value(one), 1);
    EXPECT_EQ(Value(two), 0) << "dropped, not kept for later";
    two.Get<ForceButton>()->Press();
    two.Switch(false); // gone before it is let go
    one.Get<Button>()->Allow(false);
    one.Get<ForceButton>()->Press();
    Frame();
    Frame();
    EXPECT_EQ(Value(one), 1) << "it cannot be used";
    one.Get<Button>()->Allow(true);
    one.Get<ForceButton>()->Press();
    Frame();
    Frame();
    EXPECT_EQ(Value(one), 2) << "nothing holds the lock";
    ForceButton::RemotePress(one);
    EXPECT_EQ(Value(one), 3);
}

TEST_F(Forced, AHoverEndsWithItsElement) {
    Object& top = Lay("<object name='Area'><Rect size='100 100'/><HoverTrigger toEnable='Note'/></object>"
                      "<object name='Note' active='no'/>");
    Object &area = *top.Child("Area"), &note = *top.Child("Note");
    const auto point = [&](Vec2 at) {
        screen.HandOf(0).Point(at);
        Frame();
        return note.Active();
    };
    EXPECT_TRUE(point({590, 310})) << "the lower left corner is inside";
    EXPECT_FALSE(point({690, 360})) << "the right edge is outside";
    hintOnScreen = true;
    EXPECT_FALSE(point({640, 360}));
    hintOnScreen = false;
    EXPECT_TRUE(point({640, 360}));
    area.Switch(false);
    EXPECT_FALSE(note.Active());
}
} // namespace
