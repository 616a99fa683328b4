// One-purpose components that authors hang on objects: things that turn, layouts, things that come later.
#pragma once
#include "engine/animation/animator.h"
#include "engine/canvas/rect.h"
#include "engine/physics/contact.h"

// ---- state machines ----

// A state machine forgets everything when it is hidden. This one remembers what it was told.
class AnimWhenEnabled : public Component {
public:
    std::string animToPlay, trigger, boolToSet;
    Ref<Animator> animator;
    void Play(const std::string& state);
    void SetTrigger(const std::string& name);
    void SetBool(const std::string& name); // to true
    void OnEnabled() override;
    static void Describe(Type<AnimWhenEnabled>& type);
};

class AnimatorExtension : public Component {
public:
    Ref<Animator> anim;
    void ToggleInteger(const std::string& name);   // 0 becomes 1, all else 0
    void SetInteger(const std::string& nameValue); // "MY_PARAM|1"
    static void Describe(Type<AnimatorExtension>& type);
};

// Sets the flag "TriggerAnim" when the player drives in.
class TriggerAnimation : public Component, public Touched {
public:
    Ref<Animator> AnimationController;
    void OnTriggerEnter(Collider& own, Collider& other) override;
    static void Describe(Type<TriggerAnimation>& type);
};

// ---- movement ----

class Rotate : public Component { // swings to and fro, also in a pause
public:
    Vec3 m_from{0, 45, 0}, m_to{0, -45, 0}; // degrees
    float m_frequency = 1;                  // half swings a second
    void OnFrame() override;
    static void Describe(Type<Rotate>& type);
};

class Rotator : public Component { // turns about its own axes
public:
    float speed = 0; // degrees a second
    bool ForwardX = false, ForwardY = false, ForwardZ = false;
    bool ReverseX = false, ReverseY = false, ReverseZ = false;
    void OnFrame() override;
    static void Describe(Type<Rotator>& type);
};

// ---- who is there, and where ----

class CustomLayout : public Component { // one active child after the other, by equal steps
public:
    Vec2 offset, rootPos;
    void OnFrame() override;
    static void Describe(Type<CustomLayout>& type);
};

class DelayedSetActive : public Component {
public:
    List<Ref<Object>> targets;
    int frameDelay = 1;
    void OnStarted() override;
    static void Describe(Type<DelayedSetActive>& type);

private:
    Routine Wake();
};

class SpawnWhenEnabled : public Component { // new copies each time it is shown
public:
    List<Ref<Object>> templates;
    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<SpawnWhenEnabled>& type);
};

// Marks that authors set.
class FollowToggle : public Component {
public:
    static void Describe(Type<FollowToggle>&) {}
};
class PerkDecorator : public Component {
public:
    static void Describe(Type<PerkDecorator>&) {}
};
