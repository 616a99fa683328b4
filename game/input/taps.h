// Buttons on the screen that play a device, and components that show what a player does.
#pragma once
#include "engine/canvas/slider.h"
#include "game/input/players.h"

// What both kinds of taps share: a part of a device that the game moves itself, of player 1.
class Tap : public Component {
public:
    std::string controllerName;
    static void Describe(Type<Tap>& type);
    void OnDisabled() override; // lets go: a button may be gone before its tap is over

protected:
    void Press(const std::string& part);
    void Release();

private:
    Name held;
};

// As far as an axis goes, for a tenth of a second of the game's time.
class ButtonToInputAxis : public Tap {
public:
    std::string axisName;
    static void Describe(Type<ButtonToInputAxis>& type);
    void OnClick();

private:
    Routine TapAxis();
};

// A button, for one frame.
class ButtonToInputButton : public Tap {
public:
    std::string buttonName;
    static void Describe(Type<ButtonToInputButton>& type);
    void OnClick();

private:
    Routine TapButton();
};

// An action of player 1 is a click.
class InputButtonListener : public Component {
public:
    Action buttonName;
    Event onButtonClick;
    static void Describe(Type<InputButtonListener>& type);
    void OnFrame() override;
};

// Shows an axis of player 1, blocked or not.
class AxisToSlider : public Component {
public:
    Ref<Slider> slider;
    Action inputAxisName;
    static void Describe(Type<AxisToSlider>& type);
    void OnFrame() override;
};
