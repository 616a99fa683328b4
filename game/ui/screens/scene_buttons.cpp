#include "game/ui/screens/scene_buttons.h"
#include "engine/base/log.h"
#include "engine/routine/waits.h"
#include "engine/scene/scenes.h"
#include "game/ui/loading.h"

void LoadTargetSceneButton::Describe(Type<LoadTargetSceneButton>& type) {
    type.operation("LoadSceneNum", &LoadTargetSceneButton::LoadSceneNum);
}

void LoadTargetSceneButton::LoadSceneNum(int num) {
    if (!std::exchange(fired, true))
        StartRoutine(Go(num));
}

// The button is gone with its scene: the loading screen is told before.
Routine LoadTargetSceneButton::Go(int num) {
    LoadingScreen::Show(false, false);
    co_await NextFrame();
    co_await NextFrame();
    Scenes& scenes = Owner().InWorld().Use<Scenes>();
    const std::string name = scenes.NameOf(num);
    if (name.empty()) {
        int count = 0;
        while (!scenes.NameOf(count).empty())
            ++count;
        Log(Level::Warning,
            "No scene has the number " + std::to_string(num) + "; there are " + std::to_string(count));
    } else {
        Log(Level::Warning, "Loading Scene from Button: " + std::to_string(num));
        scenes.Load(name);
    }
    LoadingScreen::Hide();
}

void QuitToDesktop::Describe(Type<QuitToDesktop>& type) {
    type.operation("Quit", &QuitToDesktop::Quit);
}

// Who presses Escape while another scene is loading only wants to go back.
void QuitToDesktop::Quit() {
    if (!LoadingScreen::Visible())
        Owner().InWorld().over = true;
}

void SplashScreenGone::Describe(Type<SplashScreenGone>& type) {
    type.field("toEnable", &SplashScreenGone::toEnable);
}

// The game's window opens with the first picture: nothing covers that.
void SplashScreenGone::OnFrame() {
    Switch(false);
    for (const Ref<Object>& object : toEnable)
        if (object)
            object->Switch(true);
}
