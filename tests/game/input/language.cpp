// The settings' language row.
#include "engine/scene/scenes.h"
#include "engine/scene/search.h"
#include "engine/store/store.h"
#include "game/core/data/tweaks.h"
#include "game/core/text/locale.h"
#include "game/input/platform.h"
#include "game/tweaks/settings.h"
#include "tests/engine/scene/shelf.h"

namespace {
TEST_F(Shelf, AChosenLanguageIsSavedAndTheSceneMadeAnew) {
    types.add<SwapLanguage>();
    Write("Languages/EN", "[HELLO]\tHello", ".txt");
    Write("Languages/DE", "[HELLO]\tHallo", ".txt");
    Write("scenes/Menu", "<object><SwapLanguage languages='EN, DE'/></object>");
    Object& root = world.Kept().AddSleeping(Name("Root"));
    root.Add<Tweaks>().makeSingleton = true;
    root.Add<Locale>();
    root.Wake();
    world.Use<Scenes>().Load("Menu");
    world.Frame(0);
    TWK::Language = "EN";
    const std::tuple<int, const char*, const char*> steps[] = {
        {1, "DE", "Hallo"}, {1, "EN", "Hello"}, {-1, "DE", "Hallo"}, {-1, "EN", "Hello"}};
    for (const auto& [dir, code, hello] : steps) {
        const Ref<SwapLanguage> row = FindAll<SwapLanguage>(world, Among::All).at(0);
        row->Nudge(dir);
        EXPECT_EQ(Locale::Get("[HELLO]"), hello);
        EXPECT_NE(world.Use<Store>().Get("Globals", "").find("Language|S|" + std::string(code)),
                  std::string::npos);
        world.Frame(0);
        EXPECT_FALSE(row) << "the scene is still the old one";
    }
    SwapLanguage::sendLocaleMessage = false;
}
} // namespace
