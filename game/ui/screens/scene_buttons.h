// Buttons that leave the scene or the game, and what waits for the game's own first picture.
#pragma once
#include "engine/scene/component.h"

class LoadTargetSceneButton : public Component {
public:
    void LoadSceneNum(int num); // a line of scenes/Numbers.txt; only the first press counts
    static void Describe(Type<LoadTargetSceneButton>& type);

private:
    Routine Go(int num);
    bool fired = false;
};

class QuitToDesktop : public Component {
public:
    void Quit();
    static void Describe(Type<QuitToDesktop>& type);
};

// Wakes objects as soon as the first picture is on the screen.
class SplashScreenGone : public Component {
public:
    List<Ref<Object>> toEnable;
    void OnFrame() override;
    static void Describe(Type<SplashScreenGone>& type);
};
