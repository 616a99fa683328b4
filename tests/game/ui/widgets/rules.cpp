// What rules of screens say, and what they do with their objects.
#include "game/input/editions.h"
#include "game/tweaks/career.h"
#include "game/tweaks/settings.h"
#include "game/ui/widgets/edition_rules.h"
#include "tests/game/ui/widgets/screen.h"

namespace {
class Rules : public WidgetTest {
protected:
    Rules() {
        TWK::Language = "EN";
        TWK::Bux = 7;
        TWK::_Bux.MakeDelimited();
        TWK::TiltSensitivity = 2.5f;
        somebody.answers = {
            {"Tier", 3}, {"Name", "Nina"}, {"Empty", ""}, {"Share", 0.5f}, {"Bux", TWK::_Bux}};
    }
    // Whether an object with the rule shows, a frame after it did not.
    bool Holds(const std::string& line) {
        Object& object = world.Scene().AddSleeping(Name("Rule"));
        object.Add<Subtext>().entries = {{"?who", "Somebody"}};
        object.Add<DoodadPump>();
        Object& shown = object.AddChild(Name("Shown"));
        shown.Add<SetGelDotVis>().condition = line;
        shown.Switch(false);
        object.Wake();
        Frame();
        const bool holds = shown.Switched();
        object.Destroy();
        return holds;
    }
};

TEST_F(Rules, CompareNumbersAndTexts) {
    const char* right[] = {"Bux=7",
                           "Bux>=7",
                           "Bux!=8",
                           "Bux<7.5",
                           "Bux>TiltSensitivity",
                           "Bux>=<7,9",
                           "Bux>=<1,7",
                           "Somebody.Tier=3",
                           "Somebody.Tier<=3",
                           "?who.Name=Nina",
                           "Bux<oneof>1,7",
                           "Language<notoneof>DE,FR",
                           "Somebody.Empty<oneof>a,,b",
                           "Somebody.Name=Somebody.Name",
                           "Language<1",
                           "Somebody.Share>0.4",
                           "Somebody.Share<=0.5",
                           "Somebody.Bux=7",
                           "Somebody.Nobody<1",
                           "Somebody.Nobody>=0",
                           "Retries<1",
                           "UseKPH=0"};
    for (const char* line : right)
        EXPECT_TRUE(Holds(line)) << line;
    const char* wrong[] = {"Bux=70",
                           "Bux>7",
                           "Bux>=<8,9",
                           "Bux>=<1,6.5",
                           "Somebody.Name=nina",
                           "Language<oneof>DE,FR",
                           "Somebody.Share>0.5",
                           "Language!=EN",
                           "Somebody.Tier",
                           "Bux>=<1"};
    for (const char* line : wrong)
        EXPECT_FALSE(Holds(line)) << line;
    EXPECT_EQ(errors, "");
    EXPECT_FALSE(Holds("Somebody.Nobody=1"));
    EXPECT_NE(errors.find("Exception in Doodad Shown (SetGelDotVis)"), std::string::npos) << errors;
}

TEST_F(Rules, FollowWhatTheyAskAbout) {
    Object& screen = Make(R"(<DoodadPump/>
        <object name="Rich"><SetGelDotVis condition="Bux>=100"/></object>
        <object name="Nina"><SetGelDotVis condition="Somebody.Name=Nina"/></object>
        <object name="New"><SetGelDotVis condition="MadeWhileItRuns=1"/></object>
        <object name="Both"><SetGelDotVis_MultiAnd conditions="Bux>=100, Somebody.Name=Nina, no rule"/></object>
        <object name="Free"><SetGelDotVis_MultiAnd/></object>
        <object name="Buy"><Button/><SetButtonDotInteractible condition="Bux>=100"/></object>)");
    const auto shown = [&] {
        Frame();
        std::string names;
        for (const auto& child : screen.Children())
            names += child->Switched() ? child->GetName().Text() + " " : "";
        return names + (screen.Child("Buy")->Get<Control>()->usable ? "buys" : "poor");
    };
    EXPECT_EQ(shown(), "Nina Free Buy poor");
    TWK::Bux = 100;
    EXPECT_EQ(shown(), "Rich Nina Both Free Buy buys");
    screen.Child("Rich")->Switch(false);
    somebody.answers["Name"] = "Otto";
    Tweaks::SetInt("MadeWhileItRuns", 1);
    EXPECT_EQ(shown(), "Rich New Free Buy buys") << "its answer is put through again";
    Context::Box("Somebody", nullptr); // nobody answers for a while
    TWK::Bux = 5;
    EXPECT_EQ(shown(), "New Free Buy buys") << "those behind the one that fails wait";
    Context::Box("Somebody", &somebody);
    EXPECT_EQ(shown(), "New Free Buy poor");
}

TEST_F(Rules, HoldInTheirEditions) {
    SKUManager::activeSKU = SKUManager::SKU::Android;
    Object& screen = Make(R"(<DoodadPump/>
        <object name="Model" at="5 6 0" scale="2"><Rect hold="top left" position="3 4" size="10 20"/></object>
        <object name="Phone"><SetSKUDotVis skus="IOS, Android" condition="Bux=7"/></object>
        <object name="Desk"><SetSKUDotVis skus="Steam" condition="Bux=7"/></object>
        <object name="Left"><SetSKUDotVis skus="Steam" condition="Bux=0" autoHide="no"/></object>
        <object name="Desks"><SetSKUDotVis_MultiAnd skus="Steam" conditions="Bux=7"/></object>
        <object name="Part"><Rect/><SetSKUDotEnabled skus="Steam" condition="Bux=7" components=".Rect"/></object>
        <object name="Large"><Rect/><SetSkuDotScale skus="All" reference="Model" alsoSyncRect="yes"/></object>
        <object name="Other"><Rect/><SetSkuDotScale skus="All" reference="Model" condition="Bux=8"/></object>
        <object name="Tablet"><Rect/><SetSkuDotScale skus="All" reference="Model" applyToTablets="no"/></object>
        <object name="None"><Rect/><SetSkuDotScale_MultiAnd skus="All" reference="Model"/></object>
        <object name="Some"><Rect/><SetSkuDotScale_MultiAnd skus="All" reference="Model" conditions="Bux=7"/></object>
        <object name="Letters"><Text size="20"/><SetSkuDotFontSize applicableSKUs="Android" maxFontSize="30"/></object>)");
    Frame();
    const auto object = [&](const char* name) -> Object& { return *screen.Child(name); };
    EXPECT_TRUE(object("Phone").Switched());
    EXPECT_FALSE(object("Desk").Switched());
    EXPECT_TRUE(object("Left").Switched());
    EXPECT_FALSE(object("Desks").Switched());
    EXPECT_TRUE(object("Part").Switched());
    EXPECT_FALSE(object("Part").Get<Rect>()->On());
    EXPECT_EQ(object("Large").scale, Vec3(2));
    EXPECT_EQ(object("Large").Get<Rect>()->size, Vec2(10, 20));
    for (const char* same : {"Other", "Tablet", "None"})
        EXPECT_EQ(object(same).scale, Vec3(1)) << same;
    EXPECT_EQ(object("Some").at, Vec3(5, 6, 0));
    EXPECT_EQ(object("Letters").Get<Text>()->size, 30);
}

TEST_F(Rules, ThatAreWrittenBadlyAreFound) {
    Write("ui/Bad", R"(<object>
        <DoodadPump prepContext="RC5"/>
        <object><SetGelDotVis condition="Retrys>=2"/></object>
        <object><SetGelDotVis condition="UseKPH"/></object>
        <object><SetGelDotVis condition="Retries>many"/></object>
        <object><SetGelDotVis_MultiAnd conditions="UseKPH=1, Bux>=<4"/></object>
        <object><SetSkuDotScale skus="Steam"/></object>
        <object><SetGelDotVis condition="Somebody.Tier=3"/><SetGelDotVis/></object>
        <object><SetGelDotVis condition="?who.Tier>=Retries"/><ImageFeed contentKey="Buxx" colourKey="Bux"/></object>
        <object><TweakSlider valueTweak="Bux"/><ImageFeed contentKey="[A.KEY]"/></object>
    </object>)");
    loader.CheckAll();
    const std::vector<std::string> found = {
        "2: DoodadPump: nothing prepares 'RC5'",
        "3: SetGelDotVis: there is no tweak 'Retrys'; did you mean 'Retries'?",
        "4: SetGelDotVis: 'UseKPH' is no condition and no comparison; did you mean 'UseKPH=1'?",
        "5: SetGelDotVis: 'many' is no number and no tweak",
        "6: SetGelDotVis_MultiAnd: >=< wants two numbers, apart by ','",
        "7: SetSkuDotScale: there is no reference",
        "9: ImageFeed: there is no tweak 'Buxx'; did you mean 'Bux'?",
        "10: TweakSlider: there is no Slider beside it"};
    ASSERT_EQ(loader.complaints.size(), found.size());
    for (std::size_t i = 0; i < found.size(); ++i)
        EXPECT_EQ(loader.complaints[i], "ui/Bad.xml:" + found[i]);
}
} // namespace
