// What feeds make of the answers they get.
#include "engine/animation/types.h"
#include "engine/stage/types.h"
#include "game/core/data/adapters.h"
#include "game/tweaks/career.h"
#include "game/tweaks/race.h"
#include "game/ui/text_feed.h"
#include "game/ui/widgets/mesh_feeds.h"
#include "game/ui/widgets/object_feed.h"
#include "game/ui/widgets/picture_feeds.h"
#include "game/ui/widgets/relationship_feed.h"
#include "tests/game/ui/widgets/screen.h"

namespace {
class Feeds : public WidgetTest {
protected:
    Feeds() {
        AddStageTypes(types);
        AddAnimationTypes(types);
        types.add<TextFeed>();
    }
};

TEST_F(Feeds, RefreshWhenTheirPolicySaysSo) {
    TWK::Bux = 5;
    Object& screen = Make(R"(
        <object name="Never"><Text text="-"/><TextFeed contentKey="Bux" update="never"/></object>
        <object name="Enabled"><Text/><Subtext><entries key="?" value="Bux"/></Subtext><TextFeed contentKey="?"/></object>
        <object name="Frame"><Text/><TextFeed contentKey="Bux" update="frame" colourKey="Paint"/></object>
        <object name="Late"><Text/><TextFeed contentKey="Bux" update="late"/></object>
        <object name="Inert"><Text text="as it is"/><TextFeed update="frame"/></object>
        <object name="Hidden" active="no"><Text text="old"/><TextFeed contentKey="Bux" update="frame"/></object>)");
    const auto texts = [&] {
        std::string all;
        for (const auto& child : screen.Children())
            all += child->Get<Text>()->text + " ";
        return all;
    };
    EXPECT_EQ(texts(), "- 5 5 5 as it is old ");
    TWK::Bux = 6;
    Tweaks::SetColor("Paint", {0, 1, 0, 1});
    Frame();
    EXPECT_EQ(texts(), "- 5 6 6 as it is old ");
    EXPECT_EQ(screen.Child("Frame")->Get<Text>()->colour.colour, Colour({0, 1, 0, 1}));
    screen.Switch(false);
    TWK::Bux = 7;
    Frame();
    screen.Switch(true);
    screen.Child("Never")->Get<TextFeed>()->DebugRefresh();
    EXPECT_EQ(texts(), "7 7 7 7 as it is old ");
}

TEST_F(Feeds, ShowPicturesMeshesAndMaterials) {
    somebody.answers = {{"Face", "face/happy"},
                        {"Paint", Colour{1, 0, 0, 1}},
                        {"On", 2},
                        {"Index", -1},
                        {"Wing", "wing"},
                        {"Gloss", "gloss"},
                        {"Number", 4}};
    Object& screen = Make(R"(
        <object name="Face"><Image/><ImageFeed contentKey="Somebody.Face" update="frame"/></object>
        <object name="None"><Image sprite="old"/><ImageFeed contentKey="Somebody.Number"/></object>
        <object name="Paint"><Image/><Placard/><ColourFeed contentKey="Somebody.Paint"/></object>
        <object name="Clear"><Image/><ColourFeed contentKey="Somebody.Number"/></object>
        <object name="On"><Text/><ComponentActivationFeed contentKey="Somebody.On" update="frame" components=".Text"/></object>
        <object name="Row"><Shape mesh="first"/><IndexedMeshFeed contentKey="Somebody.Index" update="frame" meshes="a, b, c"/></object>
        <object name="Empty"><Shape mesh="first"/><IndexedMeshFeed contentKey="Somebody.Number"/></object>
        <object name="Wing"><Shape/><MeshFeed contentKey="Somebody.Wing"/></object>
        <object name="Car"><Shape materials="red, blue"/><MaterialFeed contentKey="Somebody.Nothing"/>
            <object name="Tyres"><MaterialFeed master="Car" meshRenderer="Car" materialIndex="3" contentKey="Somebody.Gloss"/></object>
        </object>
        <object name="Tweak"><SetTweak tweakName="PitStrategy" contentKey="Somebody.Face"/></object>)");
    const auto at = [&](const char* name) -> Object& { return *screen.Child(name); };
    Frame();
    EXPECT_EQ(at("Face").Get<Image>()->sprite, "face/happy");
    EXPECT_EQ(at("None").Get<Image>()->sprite, "");
    EXPECT_EQ(at("Paint").Get<Placard>()->colour, Colour({1, 0, 0, 1}));
    EXPECT_EQ(at("Clear").Get<Image>()->colour.colour, Colour({0, 0, 0, 0}));
    EXPECT_TRUE(at("On").Get<Text>()->On());
    EXPECT_EQ(at("Row").Get<Shape>()->mesh, "first") << "-1 is where it begins";
    EXPECT_EQ(at("Empty").Get<Shape>()->mesh, "first");
    EXPECT_EQ(at("Wing").Get<Shape>()->mesh, "wing");
    EXPECT_EQ(at("Car").Get<Shape>()->materials, (List<std::string>{"red", "blue", "blue", "gloss"}));
    EXPECT_EQ(TWK::PitStrategy, "face/happy");
    const std::pair<int, const char*> rows[] = {{4, "b"}, {-1, "c"}, {-4, "c"}, {0, "a"}, {-2147483647, "c"}};
    for (const auto& [index, mesh] : rows) {
        somebody.answers["Index"] = index;
        Frame();
        EXPECT_EQ(at("Row").Get<Shape>()->mesh, mesh) << index;
    }
    somebody.answers["On"] = 0;
    Frame();
    EXPECT_FALSE(at("On").Get<Text>()->On());
}

TEST_F(Feeds, ShowACopyOfAnObject) {
    Object& logo = Make(R"(<object name="Shield"><Shape/><Placard/></object><object name="Flag"/>)");
    logo.Switch(false);
    logo.at = {1, 2, 3};
    somebody.answers["Logo"] = logo;
    Object& screen =
        Make(R"(<object name="Logo" layer="4"><ObjectFeed contentKey="Somebody.Logo" update="frame"
        objectFilter="Flag" componentFilter="Placard" applyLayer="yes"/><object name="Old"/></object>)");
    Object& shown = *screen.Child("Logo");
    Frame();
    ASSERT_EQ(shown.Children().size(), 1u);
    Object& copy = *shown.Children()[0];
    EXPECT_TRUE(copy.Active());
    EXPECT_EQ(copy.at, Vec3(0));
    EXPECT_FALSE(copy.Child("Flag"));
    const Object& shield = *copy.Child("Shield");
    EXPECT_EQ(shield.Components().size(), 1u);
    EXPECT_EQ(shield.layer, 4);
    Frame();
    EXPECT_EQ(shown.Children()[0].get(), &copy) << "the same object is not copied again";
    somebody.answers["Logo"] = Value();
    Frame();
    EXPECT_TRUE(shown.Children().empty());
}

TEST_F(Feeds, ShowARelationshipAndEachChangeOnce) {
    world.Scene().AddChild(Name("Colours")).Add<ColoursAndGradients>().relationshipGradient.keys = {
        {0, {1, 0, 0, 1}}, {1, {0, 1, 0, 1}}};
    somebody.answers = {{"Happiness", 3}, {"DisplayedHappiness", 1}, {"EmotionString", "Delighted"}};
    Object& screen = Make(R"(<object name="Text"><Text/></object><object name="Back"><Image/></object>
        <object name="Happy"/><object name="Neutral"/><object name="Sad"/>
        <Machine><layer><state name="Empty"/><state name="Relationship_POS"/><state name="Relationship_NEG"/></layer></Machine>
        <Animator/><RelationshipFeed contentKey="Somebody.Happiness" update="frame" text="Text" background="Back"
            animator="" happyEmote="Happy" neutralEmote="Neutral" sadEmote="Sad"/>)");
    screen.Get<RelationshipFeed>()->animator = screen.Get<Animator>();
    const auto face = [&] {
        Frame();
        std::string shown;
        for (const char* name : {"Happy", "Neutral", "Sad"})
            shown += screen.Child(name)->Switched() ? name : "";
        return shown + " " + std::string(screen.Get<Animator>()->Now());
    };
    EXPECT_EQ(face(), "Happy Relationship_POS");
    EXPECT_EQ(screen.Child("Text")->Get<Text>()->text, "Delighted");
    EXPECT_EQ(screen.Child("Back")->Get<Image>()->colour.colour, Colour({0, 1, 0, 1}));
    EXPECT_EQ(somebody.answers["DisplayedHappiness"].ToFloat(), 3);
    screen.Get<Animator>()->Play("Empty");
    EXPECT_EQ(face(), "Happy Empty");
    somebody.answers["Happiness"] = -0.9f;
    EXPECT_EQ(face(), "Neutral Relationship_NEG");
    somebody.answers["Happiness"] = -1;
    EXPECT_EQ(face(), "Sad Relationship_NEG");
}
} // namespace
