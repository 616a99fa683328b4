// Nothing that players, authors or callbacks do brings a canvas down.
#include "engine/base/log.h"
#include "tests/engine/canvas/desk.h"
#include <random>

namespace {
// Does something rash to the tree whenever it is touched.
class Fool : public Touchable {
public:
    static inline std::mt19937 dice;
    static void Describe(Type<Fool>& type) { type.base<Touchable>(); }
    bool Feel(Gesture, Touch&) override {
        Object& own = Owner();
        const Ref<Object> parent = own.Parent();
        switch (dice() % 12) {
        case 0:
            own.Switch(false);
            break;
        case 1:
            parent->Switch(false);
            parent->Switch(true);
            break;
        case 2:
            if (parent->Children().size() < 30)
                own.InWorld().Copy(own, *parent);
            break;
        case 3:
            if (parent->Children().size() > 3)
                own.Destroy();
            break;
        case 4:
            own.MoveTo(*parent, 0);
            break;
        case 5:
            Switch(false);
            break;
        case 6:
            own.InWorld().Use<Screen>().HandOf(0).Select(nullptr);
            break;
        case 7:
            own.Get<Rect>()->Rebuild();
            break;
        case 8:
            throw Fault("no");
        default:
            break;
        }
        return dice() % 2 == 0;
    }
};

TEST_F(Desk, TreesThatChangeUnderTheHand) {
    types.add<Fool>();
    Object& top = Lay(
        R"(<object name='List'><Rect hold='fill'/><Mask corner='30'/><Grid columns='4'/><ScrollView content='0'/>
        <each n='0..11'><object name='$n' turn='0 0 $n'><Rect size='200 150'/><Image/><Fool/><Button/><Slider/>
            <object name='Text'><Rect hold='fill'/><Text text='$n'/><TextField/></object></object></each></object>)");
    Fool::dice.seed(5);
    const LogListener quiet([](Level, std::string_view) {});
    auto& dice = Fool::dice;
    for (int i = 0; i < 4000; ++i) {
        Hand& any = screen.HandOf(static_cast<int>(dice() % 4));
        const float directions[][2] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};
        const float* way = directions[dice() % 4];
        switch (dice() % 9) {
        case 0:
            any.Press();
            break;
        case 1:
            any.Release();
            break;
        case 2:
            any.Scroll({way[0] * 50, way[1] * 50});
            break;
        case 3:
            any.Step({way[0], way[1]});
            break;
        case 4:
            any.Submit();
            break;
        case 5:
            any.Write("x\xc3");
            any.Erase();
            break;
        case 6:
            any.Keep();
            break;
        default:
            any.Point({static_cast<float>(dice() % 1400), static_cast<float>(dice() % 800)});
        }
        if (dice() % 8 == 0)
            Frame();
        if (dice() % 200 == 0)
            top.Child("List")->Walk([](Object& object) {
                object.Switch(true);
                for (auto& component : object.Components())
                    component->Switch(true);
            });
    }
    Frame();
}

TEST_F(Desk, AbsurdValues) {
    const float never = std::numeric_limits<float>::quiet_NaN(), far = std::numeric_limits<float>::infinity();
    const LogListener quiet([](Level, std::string_view) {});
    Object& top =
        Lay(R"(<object name='Box'><Rect size='100 100'/><Mask corner='5'/><Image sprite='card'/><Button/>
        <object name='Text'><Rect hold='fill' fit='high'/><Text text='Some words to break' wrap='yes' least='5' outline='3'/></object></object>)");
    Object& box = *top.Child("Box");
    const Ref<Rect> rect = box.Get<Rect>();
    const Ref<Text> text = box.Child("Text")->Get<Text>();
    for (const float value : {0.f, -5.f, 1e-30f, 1e9f, -1e30f, far, never}) {
        rect->size = Vec2(value, 50);
        Frame();
        rect->size = Vec2(100);
        box.scale = Vec3(value);
        Frame();
        screen.Under({640, 360});
        box.scale = Vec3(1);
        box.turn.z = value;
        Frame();
        box.turn = Vec3(0);
        rect->position = Vec2(value);
        Frame();
        rect->position = Vec2(0);
        box.at = Vec3(0);
        box.Get<Image>()->fill = value;
        text->size = value;
        Frame();
        text->size = 24;
        text->least = value;
        Frame();
        text->spacing = value;
        Frame();
        text->spacing = 1.3f;
        top.Get<Canvas>()->reference = Vec2(value);
        Frame();
        top.Get<Canvas>()->reference = {1280, 720};
        Frame();
    }
    screen.Update(0, -5);
    screen.Update(30'000, 20);
    screen.Update(1280, 720);
    rect->position = {0, 0};
    Frame();
    EXPECT_EQ(screen.Under({640, 360}), &box) << "and all is well again";
}

TEST_F(Desk, BrokenMarks) {
    const LogListener quiet([](Level, std::string_view) {});
    Object& top = Lay("<object name='Text'><Rect size='300 60'/><Text wrap='yes'/></object>");
    const Ref<Text> text = top.Child("Text")->Get<Text>();
    constexpr std::string_view pieces[] = {"<b>",
                                           "</b>",
                                           "<",
                                           ">",
                                           "<size=",
                                           "999999999%>",
                                           "<size=-5>",
                                           "<#FFF>",
                                           "</#>",
                                           "<#",
                                           "<voffset=",
                                           "1e38>",
                                           "<space=1e38>",
                                           "<sprite index=",
                                           "-1 tint=1>",
                                           "word ",
                                           "\xff",
                                           "\xf0\x9f",
                                           "<sprite=>",
                                           "</color>",
                                           "<color=\"",
                                           "\n",
                                           "=",
                                           "<size=0>",
                                           "<i>",
                                           "\xe8\xb5\x9b\xe8",
                                           std::string_view("\0", 1)};
    std::mt19937 dice(7);
    for (int i = 0; i < 1500; ++i) {
        std::string broken;
        for (unsigned count = dice() % 12; count-- > 0;)
            broken += pieces[dice() % std::size(pieces)];
        text->text = broken;
        Frame();
    }
    text->text = "H";
    Frame();
    EXPECT_EQ(screen.Quads().size(), 1u);
}
} // namespace
