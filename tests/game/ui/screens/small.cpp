// The pointer, and the small behaviours that authors hang on objects.
#include "engine/base/log.h"
#include "engine/scene/search.h"
#include "engine/stage/shape.h"
#include "engine/stage/types.h"
#include "game/tweaks/twk.h"
#include "game/ui/screens/behaviours.h"
#include "game/ui/screens/controls.h"
#include "game/ui/screens/effects.h"
#include "game/ui/screens/fitting.h"
#include "game/ui/screens/list_help.h"
#include "game/ui/screens/meshes.h"
#include "game/ui/screens/pointer.h"
#include "tests/game/ui/screens/booth.h"

namespace {
using Small = Booth;

TEST_F(Small, APlacedPointerStaysForTwoFrames) {
    Object& top = Lay(
        "<object name='Pointer'><Rect size='8 "
        "8'/><PlayerMouse/><PointerGraphic/><MouseClickPosition/></object>"
        "<object name='Aim'><Rect hold='bottom left' position='100 100' size='200 100'/><Button/></object>");
    const Ref<PlayerMouse> mouse = top.Find("Pointer")->Get<PlayerMouse>();
    MouseClickPosition::ForceTo(*top.Find("Aim"));
    EXPECT_EQ(mouse->ScreenPosition(), Vec2(200, 150));
    EXPECT_EQ(hand.Selected(), top.Find("Aim")->Get<Control>().Get()) << "it hovers there";
    hand.Point({900, 600});
    Frame();
    EXPECT_EQ(mouse->ScreenPosition(), Vec2(200, 150));
    Frames(2);
    hand.Point({900, 600});
    Frames(2);
    EXPECT_EQ(mouse->ScreenPosition(), Vec2(900, 600));
    EXPECT_EQ(Vec2(top.Find("Pointer")->Matrix()[3]), Vec2(900, 600));
    hand.Press();
    Frame();
    EXPECT_EQ(Vec2(MouseClickPosition::lastClickPos), Vec2(900, 600));
    hand.Release();
}

TEST_F(Small, APanelsButtonWaitsUntilTheLastPressIsOver) {
    Object& top = Lay("<Scribe/><NotSoFast delay='2'><onReady call='Scribe.Hear' with='ready'/>"
                      "<onActivate call='Scribe.Hear' with='go'/></NotSoFast>");
    const TimeHold pause = world.clock.Hold();
    Frames(15, 0.1);
    top.Get<NotSoFast>()->Activate();
    EXPECT_EQ(Heard(), "");
    Frames(7, 0.1);
    top.Get<NotSoFast>()->Activate();
    EXPECT_EQ(Heard(), "ready go ");
}

TEST_F(Small, RelaysReachWhoTheyName) {
    Object& top = Lay(
        "<Scribe/><object name='In'><ActionRelay><action call='Scribe.Hear' with='1'/></ActionRelay></object>"
        "<object name='Up'><object name='In'><ActionRelay><action call='Scribe.Hear' with='2'/></ActionRelay>"
        "<MessageRelay message='HearThing'/></object></object>");
    ActionRelay::Invoke("In");
    ActionRelay::Invoke("Nobody");
    FindPath(world, "Top/Up/In")->Get<MessageRelay>()->SendTransform(top.Find("Up"));
    EXPECT_EQ(Heard(), "2 Up ");
}

TEST_F(Small, VeryWideDisplaysKeepTheHeight) {
    Object& top = Lay("<Ultrawider/>");
    struct {
        int width, height;
        float match;
    } const table[] = {{3840, 1600, 0.5f}, {3440, 1440, 0.5f}, {5120, 1440, 1}, {1280, 720, 0.5f}};
    for (const auto& row : table) {
        screen.SetSize(row.width, row.height);
        world.Frame(0.02);
        EXPECT_EQ(top.Get<Canvas>()->match, row.match) << row.width;
    }
}

TEST_F(Small, MovementsAndTextsKeepTheirPace) {
    Object& top = Lay(
        "<object name='Spin'><Rotator speed='90' ForwardY='yes'/></object>"
        "<object name='Swing'><Rotate/></object>"
        "<object name='Fade'><Rect size='9 9'/><Text text='x'/><FadeInText/></object>"
        "<object name='Type'><Rect size='9 9'/><Text/><ScrollingText itemInfo='Grün' "
        "textSpeed='0.1'/></object>"
        "<object name='Steps'><CustomLayout rootPos='5 0' offset='0 -30'/><object name='A'><Rect/></object>"
        "<object name='B' active='no'><Rect/></object><object name='C'><Rect/></object></object>");
    Frames(50, 0.02);
    EXPECT_NEAR(top.Find("Spin")->turn.y, 90, 4);
    EXPECT_NEAR(top.Find("Swing")->turn.y, 0, 4) << "half a swing a second";
    EXPECT_EQ(top.Find("Type")->Get<Text>()->text, "Grün");
    EXPECT_EQ(top.Find("C")->Get<Rect>()->position, Vec2(5, -30));
    const TimeHold pause = world.clock.Hold();
    top.Find("Fade")->Switch(false);
    top.Find("Fade")->Switch(true);
    Frames(10, 0.02);
    EXPECT_NEAR(top.Find("Fade")->Get<Text>()->tint.alpha, 0.4f, 0.05f) << "also in a pause";
}

TEST_F(Small, AFilmShowsItsPicturesInOrder) {
    AddStageTypes(types);
    Object& top =
        Lay("<object name='Film'><Shape mesh='box'/><AnimateTiledTexture materialIndex='0'/></object>"
            "<object name='None'><Shape mesh='box'/><AnimateTiledTexture columns='0'/></object>");
    static const Name Picture("_MainTex");
    const Ref<Shape> shape = top.Find("Film")->Get<Shape>();
    std::string shown;
    Frames(2, 0.02);
    for (int i = 0; i < 5; ++i, Frames(5, 0.02)) {
        const glm::vec4 placing = shape->Own().Placing(Picture);
        shown += std::to_string(std::lround(placing.z * 2 + placing.w * 4));
    }
    EXPECT_EQ(shown, "12301");
}

TEST_F(Small, ShapesComeInTens) {
    AddStageTypes(types);
    std::string shapes;
    for (int i = 0; i < 25; ++i)
        shapes += "<object name='S'><Shape mesh='box'/></object>";
    Object& top = Lay("<object name='All'>" + shapes + "</object>");
    const Ref<Object> all = top.Find("All");
    MeshRollout& rollout = all->Add<MeshRollout>();
    const auto shown = [&] {
        return std::ranges::count_if(all->Children(), [](const auto& child) { return child->Switched(); });
    };
    for (const int expected : {0, 10, 20, 25}) {
        EXPECT_EQ(shown(), expected);
        Frame();
    }
    EXPECT_FALSE(rollout.On());
}

TEST_F(Small, AMeshLiesFlatRoundItsPivot) {
    Object& top = Lay(
        "<object name='Flat'><Rect hold='bottom left' position='100 50' size='40 40'/><UIMesh/></object>");
    const Ref<UIMesh> flat = top.Find("Flat")->Get<UIMesh>();
    const std::size_t before = screen.Quads().size();
    const auto mesh = std::make_shared<Mesh>();
    for (const Vec3& at : {Vec3(0, 0, 5), Vec3(10, 0, 0), Vec3(0, 20, 0)})
        mesh->Add(at, {0, 0, 1});
    mesh->AddTriangle(0, 1, 2);
    flat->sourceMesh = mesh;
    Frame();
    ASSERT_EQ(screen.Quads().size(), before + 1);
    const Quad& quad = screen.Quads().back();
    EXPECT_EQ(Vec2(quad[1].x, quad[1].y), Vec2(110, 50));
    EXPECT_EQ(Vec2(quad[2].x, quad[2].y), Vec2(100, 70));
}
} // namespace
