// Where things on a canvas are in the world, and what code does with their places.
#include "tests/engine/canvas/desk.h"

namespace {
constexpr auto Near = [](Vec2 one, Vec2 other) { return glm::distance(one, other) < 0.01f; };

TEST_F(Desk, TheWorldOfACanvasIsPixels) {
    screen.Update(1920, 1080); // one and a half pixels a unit
    Object& top =
        Lay(R"(<object name='Card' turn='0 0 90'><Rect hold='bottom left' position='100 100' size='200 100'/>
        <object name='Dot'><Rect hold='top right' size='10 10'/></object></object>)");
    screen.Update(1920, 1080);
    Object& card = *top.Child("Card");
    const Ref<Rect> rect = card.Get<Rect>();
    const auto corners = rect->Corners(); // turned about its lower left corner
    EXPECT_TRUE(Near(corners[0], {150, 150}));
    EXPECT_TRUE(Near(corners[1], {0, 150}));
    EXPECT_TRUE(Near(corners[2], {0, 450}));
    EXPECT_TRUE(Near(rect->FromWorld({0, 450, 0}), {200, 100}));
    EXPECT_TRUE(Near(Vec2(card.Child("Dot")->Matrix()[3]), {0, 450}));
    EXPECT_TRUE(Near(card.Child("Dot")->at, {200, 100})) << "seen from the pivot above";

    card.at += Vec3(30, 0, 0);
    screen.Lay();
    EXPECT_TRUE(Near(rect->position, {130, 100})) << "code may move it by its place too";
    Object& copy = world.Copy(card, top);
    copy.at += Vec3(0, 50, 0);
    screen.Lay();
    EXPECT_TRUE(Near(copy.Get<Rect>()->position, {130, 150})) << "a copy begins where its original is";
    screen.Update(1280, 720);
    EXPECT_TRUE(Near(rect->Corners()[0], {130, 100})) << "another screen is no move";
}

TEST_F(Desk, ScrollingFollowsItsContent) {
    Object& top =
        Lay(R"(<object name='View'><Rect hold='top left' size='200 100'/><Mask/><ScrollView content='Rows'/>
        <object name='Rows'><Rect hold='top wide' fit='high'/><Column gap='0 0'/>
            <each n='1..10'><object name='$n'><Rect size='200 50'/><Button/></object></each></object></object>)");
    const Ref<ScrollView> view = top.Child("View")->Get<ScrollView>();
    Object& rows = *top.Child("View/Rows");
    EXPECT_EQ(view->Position().y, 1) << "begins at its upper end";
    view->SetPosition({0, 0.5f});
    EXPECT_NEAR(view->Position().y, 0.5f, 0.001f);
    EXPECT_NEAR(rows.at.y, 200, 0.01f);
    for (int i = 3; i < 10; ++i)
        rows.Child(std::to_string(i))->Switch(false);
    rows.Get<Rect>()->Rebuild();
    EXPECT_EQ(view->Free().y, 50) << "three rows are left, at once";
    top.Child("View/Rows/10")->Switch(false);
    top.Child("View/Rows/2")->Switch(false);
    Frame();
    view->Move({0, 30});
    EXPECT_EQ(view->Free().y, 0);
}

TEST_F(Desk, ARollRunsFromItsUpperEndUntilSomebodyScrolls) {
    Object& top = Lay(
        R"(<object name='View'><Rect hold='top left' size='200 100'/><ScrollView content='Rows' roll='0 50'/>
        <object name='Rows'><Rect hold='top wide' size='0 500'/></object></object>)");
    const Ref<ScrollView> view = top.Child("View")->Get<ScrollView>();
    const auto after = [&](float seconds) {
        for (const double end = world.clock.RealTime() + seconds; world.clock.RealTime() < end;)
            Frame();
        return view->Position().y;
    };
    EXPECT_EQ(after(1), 1) << "its beginning can be read";
    EXPECT_NEAR(after(4), 0.6f, 0.15f);
    view->Scroll({0, 10});
    const float there = view->Position().y;
    EXPECT_EQ(after(2), there);
    top.Child("View")->Switch(false);
    top.Child("View")->Switch(true);
    EXPECT_EQ(after(1), 1);
}

TEST_F(Desk, MasksHoldBackTouchesToo) {
    Object& top = Lay(
        R"(<object name='Round'><Rect hold='bottom left' position='100 100' size='100 100'/><Mask corner='99'/>
        <object name='Fill'><Rect hold='fill'/><Image sprite='card'/><Button/></object></object>
        <object name='Turned' turn='0 0 45'><Rect hold='0 0 0 0 0.5 0.5' position='400 150' size='100 100'/><Mask/>
        <object name='Fill'><Rect hold='fill' size='200 200'/><Image sprite='card'/><Button/></object></object>)");
    const auto under = [&](Vec2 pixel) {
        Object* found = screen.Under(pixel);
        return found ? found->Parent()->GetName().Text() : "";
    };
    EXPECT_EQ(under({150, 150}), "Round");
    EXPECT_EQ(under({104, 104}), "") << "outside of the circle";
    EXPECT_EQ(under({400, 215}), "Turned");
    EXPECT_EQ(under({445, 195}), "") << "beside the edge that runs down to the right";
    EXPECT_EQ(screen.Masks().size(), 2u);
    EXPECT_EQ(screen.Quads()[0][0].mask, 1);
    top.Child("Round")->Get<Mask>()->corner = 0;
}

TEST_F(Desk, CanvasesHangBeforeTheirCamera) {
    Object& eye = world.Scene().AddChild(Name("Eye"));
    eye.at = {0, 0, -5};
    Camera& camera = eye.Add<Camera>();
    camera.view = glm::degrees(2 * std::atan(0.5f)); // sees as much as it is away
    camera.corner = {0.5f, 0};
    camera.extent = {0.5f, 0.5f};
    Object& over = Lay("<object name='Over'><Rect size='100 100'/><Image sprite='card'/></object>");
    Object& top = Lay(
        "<object name='Head'><Rect hold='bottom left' size='10 20'/><Image sprite='card'/><Stand/></object>");
    top.Get<Canvas>()->camera = camera;
    Frame();
    const Ref<Rect> head = top.Child("Head")->Get<Rect>();
    EXPECT_TRUE(Near(Vec2(head->ToScreen()[2]), {640, 0}));
    const Vec3 low = head->Corners()[0];
    EXPECT_NEAR(low.z, 5, 0.001f) << "ten units ahead";
    EXPECT_TRUE(Near(low, {-10 * 640 / 360.f / 2, -5}));
    ASSERT_EQ(screen.Sheets().size(), 2u);
    EXPECT_EQ(screen.Sheets()[0].camera.Get(), &camera) << "what lies over everything comes last";
    EXPECT_EQ(screen.Runs()[0].stand, top.Child("Head"));
    EXPECT_TRUE(over.Active());
}
} // namespace
