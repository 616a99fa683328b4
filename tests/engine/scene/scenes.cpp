// From one scene to the next: by name, path and number, at once and in the background.
#include "engine/scene/scenes.h"
#include "engine/scene/content.h"
#include "engine/scene/search.h"
#include "engine/scene/texts.h"
#include "tests/engine/scene/shelf.h"

namespace {
class Journey : public Shelf {
protected:
    Scenes& scenes = world.Use<Scenes>();
    std::string heard;
    Listener listener = scenes.loaded.Hear([this] { heard += scenes.Name() + " "; });

    Journey() {
        Write("scenes/Title", "<object name='Title'/>");
        Write("scenes/Hub", "<parts.Lamp name='Hub'/>");
        Write("scenes/tracks/Combined/Lowland Ring ALL", "<object name='Ring'><parts.Lamp/></object>");
        Write("parts/Lamp", "<parts.Bulb/>");
        Write("parts/Bulb", "<object><object name='Bulb'/></object>");
        Write("scenes/Numbers", "Title\nHub\n", ".txt");
        scenes.Load(0);
        world.Frame(0);
    }
};

TEST_F(Journey, KnowsItsScenes) {
    EXPECT_EQ(scenes.Name(), "Title");
    EXPECT_EQ(scenes.Number(), 0);
    EXPECT_TRUE(scenes.Exists("Lowland Ring ALL"));
    EXPECT_TRUE(scenes.Exists("Combined/Lowland Ring ALL"));
    for (const char* wrong : {"Lowland Ring", "Combined", "Ring ALL", "", "../scenes/Hub"})
        EXPECT_FALSE(scenes.Exists(wrong)) << wrong;
    EXPECT_FALSE(scenes.Load(7));
    EXPECT_FALSE(scenes.Load("Nowhere"));
    world.Frame(0);
    EXPECT_EQ(scenes.Name(), "Title") << "the old scene goes on";
    EXPECT_TRUE(scenes.Load("Combined/Lowland Ring ALL"));
    EXPECT_TRUE(Find(world, "Title"));
    world.Frame(0);
    EXPECT_FALSE(Find(world, "Title"));
    EXPECT_TRUE(FindPath(world, "Ring"));
    EXPECT_EQ(scenes.Name(), "Lowland Ring ALL");
    EXPECT_EQ(scenes.Number(), -1);
    EXPECT_EQ(heard, "Title Lowland Ring ALL ");
}

TEST_F(Journey, ReadsInTheBackgroundAndWaitsToBeLetIn) {
    scenes.LoadInBackground("Hub", false);
    for (int i = 0; i < 10; ++i)
        world.Frame(0);
    EXPECT_TRUE(scenes.Ready());
    EXPECT_EQ(scenes.Name(), "Title");
    std::filesystem::remove_all(folder / "parts"); // all was read
    scenes.Enter();
    world.Frame(0);
    world.Frame(0);
    EXPECT_EQ(scenes.Name(), "Hub");
    EXPECT_TRUE(Find(world, "Bulb"));
    EXPECT_FALSE(scenes.Ready());
    scenes.LoadInBackground("Title");
    scenes.Load("Lowland Ring ALL");
    for (int i = 0; i < 5; ++i)
        world.Frame(0);
    EXPECT_EQ(scenes.Name(), "Lowland Ring ALL") << "what was asked for last counts";
}

TEST_F(Journey, TextsAndTemplatesAreAtHand) {
    Write("Languages/EN", "[OK]\tFine", ".txt");
    EXPECT_EQ(world.Use<Texts>().Read("Languages/EN"), "[OK]\tFine");
    EXPECT_EQ(world.Use<Texts>().Read("Languages/XX"), std::nullopt);
    Object& lamp = world.Use<Content>().Make("parts.Lamp", world.Scene());
    EXPECT_TRUE(lamp.Active() && lamp.Child("Bulb"));
    EXPECT_THROW(world.Use<Content>().Template("parts.Lmap"), Fault);
}
} // namespace
