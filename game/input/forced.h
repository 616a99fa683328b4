// Buttons that code presses as a pointer would, and things that happen while something is pointed at.
#pragma once
#include "engine/canvas/control.h"

// A first-time hint is on screen. Set by the hints.
inline bool hintOnScreen = false;

class ForceButton : public Component {
public:
    static inline Ref<ForceButton> lockedTo; // the one that is being pressed; there is never a second
    bool isOverlay = false;                  // its canvas lies on the screen, not before a camera

    static void Describe(Type<ForceButton>& type);
    void OnCreated() override;
    void OnDisabled() override;
    void Press();
    void Highlight();                            // only puts the pointer on it
    static void RemotePress(Ref<Object> button); // any control, at once, whether it can be used or not

private:
    Routine PressAndRelease();
};

class HoverTrigger : public Component {
public:
    bool isHintTrigger = true; // waits while a hint is on screen
    Event onHover, onExit;
    List<Ref<Object>> toEnable; // there while it is pointed at
    static void Describe(Type<HoverTrigger>& type);
    void OnCreated() override { oddlyShapedButton = Owner().Get<Control>(); }
    void OnFrame() override;
    void OnDisabled() override;
    void Trigger();
    void Untrigger();
    bool Triggered() const { return triggered; }

private:
    bool PointedAt() const;
    void Show(bool on);
    Ref<Control> oddlyShapedButton; // knows better than a rectangle where it is pointed at
    bool triggered = false;
};
