// Shows how player 1 steers and accelerates, for those who look into devices.
#pragma once
#include "engine/canvas/slider.h"
#include "engine/input/input.h"

class InputVisualiser : public Component {
public:
    Ref<Slider> X, Y;
    static void Describe(Type<InputVisualiser>& type);
    void OnStarted() override { player = Owner().InWorld().Use<Input>().Player(0); }
    void OnFrame() override;

private:
    Ref<InputPlayer> player; // itself: blocked players are shown too
};
