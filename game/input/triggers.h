// Small components that turn an action or a key into something that happens.
#pragma once
#include "engine/scene/event.h"
#include "game/input/players.h"

// An action of player 1 fires an event, except in a pause.
class InputTrigger : public Component {
public:
    Action buttonName;
    Event actions;
    static std::uint64_t frameTriggered; // when one of them fired last
    static void Describe(Type<InputTrigger>& type);
    void OnFrame() override;
};

// An action of player 1 sets a tweak and fires an event.
class ControllerButtonSetTweak : public Component {
public:
    Action buttonName;
    std::string tweakValue; // "name|value"; empty: only the event
    Event triggerEvent;
    bool doLate = true; // after everybody's frame
    static void Describe(Type<ControllerButtonSetTweak>& type);
    void OnFrame() override;
    void OnLate() override;

private:
    void Apply();
    bool triggered = false;
};

// Keeps a player still while the tweaks BlockInput and DisableKeyboardMap say so.
class InputBlocker : public Component {
public:
    int playerId = 0;
    static void Describe(Type<InputBlocker>& type);
    void OnEnabled() override;
    void OnFrame() override;

private:
    int blocked = 0, keyboardMapDisabled = 0; // as applied last
};

// Nobody's presses count while one of these lives, however the routine that holds it ends.
class NoInput {
public:
    NoInput();
    ~NoInput();
    NoInput(const NoInput&) = delete;
    NoInput& operator=(const NoInput&) = delete;
};

// A key switches what its object shows.
class HideShow : public Component {
public:
    std::string key;
    static void Describe(Type<HideShow>& type);
    void OnStep() override;
};
