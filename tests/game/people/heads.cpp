// Heads of a small kit: what codes choose, and what moods and helmets do to a face.
#include "engine/scene/world.h"
#include "engine/stage/shape.h"
#include "game/people/attire_table.h"
#include "game/people/driver_feed.h"
#include "game/people/head_feeds.h"
#include "game/people/head_generator.h"
#include <gtest/gtest.h>

namespace {
class Heads : public testing::Test {
protected:
    World world;
    Object& top = world.Scene();
    PlayerHeadGenerator* generator = nullptr;
    IncidentalCharacter* somebody = nullptr;

    Heads() {
        PlayerHeadGenerator::inst = {};
        Object& shop = top.AddSleeping(Name("PlayerHeadGenerator"));
        PlayerAttireTable& attire = shop.Add<PlayerAttireTable>();
        attire.skin = {"skin/0", "skin/1", "skin/2"};
        attire.hairMat = {"hair/0", "hair/1"};
        Object& head = shop.AddSleeping(Name("Template"));
        head.Switch(false);
        for (const char* place : {"Neutral", "Angry", "Hair", "Helmet", "Shoulders"})
            head.AddSleeping(Name(place));
        head.Add<DriverFeed>().helmet = head.Child("Helmet");
        head.Child("Helmet")->Switch(false);
        CustomCharacter& face = head.Add<CustomCharacter>();
        for (const char* mood : {"Neutral", "Angry"})
            face.expressions.push_back({mood, {head.Child(mood)}});
        Object& models = shop.AddSleeping(Name("Components"));
        models.Switch(false);
        for (const char* name :
             {"Hair_a_HCOL", "Hair_b_HCOL", "M0 Neutral Lids_Skin", "M0 Angry Lids_Skin", "Helmet_01"}) {
            Object& model = models.AddSleeping(Name(name));
            model.Add<Shape>().materials = {"plain"};
            if (std::string_view(name).starts_with("Hair"))
                model.SetTag(Name("HelmetHide"));
        }
        generator = &shop.Add<PlayerHeadGenerator>();
        generator->headTemplate = head;
        generator->components = models;
        generator->elements = {{"M", "Head", 0, "M0", ""},
                               {"M", "Hair", 0, "Hair_a_", "[A]"},
                               {"M", "Hair", 1, "Hair_b_", "[B]"},
                               {"M", "Hair", 2, "", "[BALD]"}};
        shop.Wake();
        somebody = &top.AddChild(Name("Somebody")).Add<IncidentalCharacter>();
        somebody->expression = "Neutral";
    }
    // The material of a model on a head; "-": it is not there.
    static std::string Worn(const Ref<Object>& head, const char* model) {
        const Ref<Object> part = head ? head->Find(model) : Ref<Object>();
        return part ? part->Get<Shape>()->materials[0] : "-";
    }
};

TEST_F(Heads, AreMadeAsTheirCodesSay) {
    const struct {
        const char *code, *a, *b, *lids;
    } cases[] = {
        {"M,Skin,4,HCOL,1,Head,0,Hair,1", "-", "hair/1", "skin/1"},
        {"M,Skin,-1,HCOL,0,Head,7,Hair,-3", "hair/0", "-", "skin/2"}, // round and round
        {"M,Hair,0,Skin,0,HCOL,1,Head,0", "plain", "-", "skin/0"},    // coloured too late
        {"M,Skin,0,Hair,x,Head,0,Scar,1,Hair", "-", "-", "skin/0"}, // no number, no such kind, nothing chosen
        {"M,Skin,0,HCOL,0,Head,0,Hair,2", "-", "-", "skin/0"},      // bald
        {"F,Skin,0,Hair,0", "-", "-", "-"},
    };
    for (const auto& c : cases) {
        const Ref<Object> head = generator->Generate(c.code, *somebody);
        ASSERT_TRUE(head) << c.code;
        EXPECT_EQ(Worn(head, "Hair_a_HCOL"), c.a) << c.code;
        EXPECT_EQ(Worn(head, "Hair_b_HCOL"), c.b) << c.code;
        EXPECT_EQ(Worn(head, "M0 Neutral Lids_Skin"), c.lids) << c.code;
    }
    EXPECT_FALSE(generator->Generate("", *somebody));
    EXPECT_EQ(generator->GetDescription("M", "Hair", -1), "[BALD]");
    EXPECT_EQ(generator->GetDescription("F", "Helmet", 61), "[HELMET61]");
    EXPECT_EQ(generator->GetCode("M", "Helmet", 0), "Helmet_01");
    EXPECT_EQ(generator->GetCode("X", "Helmet", 0), "");
}

TEST_F(Heads, ShowMoodsAndHelmetsOnScreens) {
    somebody->appearanceCode = "M,Skin,0,HCOL,0,Head,0,Hair,0,Helmet,0";
    Context::Box("Caller", somebody);
    AppearanceFeed& feed = top.AddChild(Name("Seat")).Add<AppearanceFeed>();
    ExpressionFeed& mood = feed.Owner().Add<ExpressionFeed>();
    feed.contentKey = mood.contentKey = "Caller.Appearance";
    const auto shows = [&](const char* part) {
        feed.DebugRefresh();
        mood.DebugRefresh();
        world.Frame(0.02);
        const Ref<Object> found = feed.Owner().Find(part);
        return found && found->Active();
    };
    EXPECT_TRUE(shows("Neutral") && shows("Hair_a_HCOL"));
    EXPECT_FALSE(shows("Angry") || shows("Helmet_01"));
    somebody->expression = "Fuming"; // has no face of its own
    EXPECT_TRUE(shows("Angry"));
    EXPECT_FALSE(shows("Neutral"));
    const Object* before = feed.Owner().Children()[0].get();
    feed.ChangeHelmetVisibility(false);
    EXPECT_TRUE(shows("Hair_a_HCOL"));
    EXPECT_EQ(before, feed.Owner().Children()[0].get()) << "nothing has changed";
    feed.ChangeHelmetVisibility(true);
    EXPECT_TRUE(shows("Helmet_01"));
    EXPECT_FALSE(shows("Hair_a_HCOL"));
}
} // namespace
