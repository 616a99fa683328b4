// Panels that take each other's place, and buttons that leave the scene.
#include "game/ui/screens/panels.h"
#include "engine/base/log.h"
#include "game/ui/screens/scene_buttons.h"
#include "tests/game/ui/screens/booth.h"

namespace {
constexpr const char* Door =
    "<Machine flags='Open'><clip name='Away'><move what='Rect.alpha' keys='0: 0, 0.1: 0'/></clip>"
    "<layer><state name='Closed'/><state name='Open'/><state name='Closing' clip='Away'/>"
    "<go from='Closed' to='Open' when='Open'/><go from='Open' to='Closing' when='not Open'/>"
    "<go from='Closing' to='Closed' after='1'/></layer></Machine><Animator/>";

TEST_F(Booth, OnePanelIsOpenAtATime) {
    std::string content =
        "<ScreenManager initiallyOpen='One'/><object name='Outside'><Rect/><Button/></object>";
    for (const char* name : {"One", "Two"})
        content += "<object name='" + std::string(name) + "' active='no'><Rect/>" + Door +
                   "<object name='Off'><Rect/><Button usable='no'/></object>"
                   "<object name='Go'><Rect/><Button/></object></object>";
    Object& top = Lay(content);
    ScreenManager& manager = *top.Get<ScreenManager>();
    Object &one = *top.Find("One"), &two = *top.Find("Two");
    EXPECT_TRUE(one.Switched());
    EXPECT_EQ(hand.Selected(), one.Child("Go")->Get<Control>().Get());
    Frames(3);

    manager.OpenPanel(two.Get<Animator>());
    EXPECT_EQ(hand.Selected(), two.Child("Go")->Get<Control>().Get());
    EXPECT_EQ(top.Children().back().get(), &two) << "it lies above";
    EXPECT_TRUE(one.Switched()) << "it still closes";
    Frames(20);
    EXPECT_FALSE(one.Switched());
    hand.Select(nullptr);
    manager.OpenPanel(two.Get<Animator>());
    EXPECT_EQ(hand.Selected(), nullptr) << "it is open already";

    manager.CloseCurrent();
    Frames(2);
    manager.OpenPanel(two.Get<Animator>());
    Frames(20);
    EXPECT_TRUE(two.Switched()) << "it was opened again before it had closed";
}

TEST_F(Booth, AButtonLoadsItsSceneOnce) {
    std::filesystem::create_directories(folder / "scenes");
    std::ofstream(folder / "scenes/Numbers.txt") << "First\nSecond";
    std::ofstream(folder / "scenes/Second.xml") << "<object name='Second'/>";
    std::string warnings;
    const LogListener listener{[&](Level level, std::string_view text) {
        if (level == Level::Warning)
            warnings += std::string(text) + "\n";
    }};
    Lay("<LoadTargetSceneButton/>").Get<LoadTargetSceneButton>()->LoadSceneNum(7);
    Frames(5);
    EXPECT_NE(warnings.find('7'), std::string::npos) << "there is no such scene";
    LoadTargetSceneButton& button = *Lay("<LoadTargetSceneButton/>").Get<LoadTargetSceneButton>();
    warnings.clear();
    button.LoadSceneNum(1);
    button.LoadSceneNum(1);
    Frames(5);
    EXPECT_EQ(warnings, "Loading Scene from Button: 1\n");
    EXPECT_EQ(world.SceneName(), "Second");
}
} // namespace
