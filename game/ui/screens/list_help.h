// Small things that lists and panels use.
#pragma once
#include "engine/canvas/scroll.h"
#include "game/input/players.h"

// An entry with calls of its own that still lets its list be dragged and scrolled.
class ScrollableEventTrigger : public TouchEvents {
public:
    Ref<ScrollView> scrollView; // the nearest one above when content names none
    bool Feel(Gesture gesture, Touch& touch) override;
    static void Describe(Type<ScrollableEventTrigger>& type);
};

class RightStickScroll : public Touchable {
public:
    Ref<ScrollView> scrollRect;
    float speed = 100;           // units a second
    bool cursorActivated = true; // only while the pointer is over it
    bool unscaledTime = false;   // also in a pause
    bool anyPlayerControl = false;
    bool Feel(Gesture gesture, Touch& touch) override;
    void OnFrame() override;
    static void Describe(Type<RightStickScroll>& type);

private:
    float Axis(const Action& action) const;
    bool cursorOver = false;
};

// Tells beside a list that there is more of it than can be seen, and where: its rectangle covers that share of the
// list's height. Nothing is there while all of the list can be seen.
class ScrollThumb : public Component {
public:
    Ref<ScrollView> scrollRect;
    void OnFrame() override;
    static void Describe(Type<ScrollThumb>& type);
};

// Whoever still presses what was there before a panel came does not press the panel's button.
class NotSoFast : public Component {
public:
    float delay = 2; // real seconds
    Event whenEnabled, onReady, onActivate;
    void Activate(); // for the button
    void OnEnabled() override;
    static void Describe(Type<NotSoFast>& type);

private:
    Routine GetReady();
    double earliestTime = 0;
};
