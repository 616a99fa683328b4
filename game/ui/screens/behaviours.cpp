#include "game/ui/screens/behaviours.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "engine/routine/waits.h"
#include "engine/scene/pose.h"
#include "game/core/tools/search.h"
#include <cmath>
#include <numbers>

// ---- state machines ----

void AnimWhenEnabled::Describe(Type<AnimWhenEnabled>& type) {
    using Self = AnimWhenEnabled;
    type.field("animToPlay", &Self::animToPlay).field("trigger", &Self::trigger);
    type.field("boolToSet", &Self::boolToSet).link("animator", &Self::animator, Link::Here);
    type.operation("Play", &Self::Play).operation("SetTrigger", &Self::SetTrigger);
    type.operation("SetBool", &Self::SetBool);
}

void AnimWhenEnabled::OnEnabled() {
    if (!animator)
        return;
    if (!animToPlay.empty())
        animator->Play(animToPlay);
    if (!trigger.empty())
        animator->Trigger(trigger);
    if (!boolToSet.empty())
        animator->SetFlag(boolToSet, true);
}

void AnimWhenEnabled::Play(const std::string& state) {
    animToPlay = state;
    if (animator && Owner().Active())
        animator->Play(state);
}

void AnimWhenEnabled::SetTrigger(const std::string& name) {
    trigger = name;
    if (animator && Owner().Active())
        animator->Trigger(name);
}

void AnimWhenEnabled::SetBool(const std::string& name) {
    boolToSet = name;
    if (animator && Owner().Active())
        animator->SetFlag(name, true);
}

void AnimatorExtension::Describe(Type<AnimatorExtension>& type) {
    type.link("anim", &AnimatorExtension::anim, Link::Here);
    type.operation("ToggleInteger", &AnimatorExtension::ToggleInteger);
    type.operation("SetInteger", &AnimatorExtension::SetInteger);
}

void AnimatorExtension::ToggleInteger(const std::string& name) {
    if (anim)
        anim->SetWhole(name, anim->Whole(name) == 0);
}

void AnimatorExtension::SetInteger(const std::string& nameValue) {
    const std::size_t bar = nameValue.find('|');
    const auto value = bar == nameValue.npos ? std::nullopt : ParseInt(nameValue.substr(bar + 1));
    if (!value)
        Log(Level::Error, "Invalid parm for SetInteger in [" + Owner().GetName().Text() +
                              "]. Format is name|val, for example MY_PARAM|1");
    else if (anim)
        anim->SetWhole(nameValue.substr(0, bar), *value);
}

void TriggerAnimation::Describe(Type<TriggerAnimation>& type) {
    type.link("AnimationController", &TriggerAnimation::AnimationController, Link::Here);
}

void TriggerAnimation::OnTriggerEnter(Collider&, Collider& other) {
    static const Name Player("Player");
    for (Ref<Object> above = other.Owner(); above && AnimationController; above = above->Parent())
        if (above->Tag() == Player)
            return AnimationController->SetFlag("TriggerAnim", true);
}

// ---- movement ----

void Rotate::Describe(Type<Rotate>& type) {
    type.field("m_from", &Rotate::m_from).field("m_to", &Rotate::m_to);
    type.field("m_frequency", &Rotate::m_frequency);
}

void Rotate::OnFrame() {
    const double turns = Owner().InWorld().clock.RealTime() * std::numbers::pi * m_frequency;
    const float share = static_cast<float>((std::sin(turns) + 1) / 2);
    const glm::quat from = Rotation(m_from), to = Rotation(m_to);
    const float way = glm::dot(from, to) < 0 ? -1.0f : 1.0f; // the shorter one
    Owner().turn = Turn(glm::normalize(from * (1 - share) + to * (share * way)));
}

void Rotator::Describe(Type<Rotator>& type) {
    using Self = Rotator;
    type.field("speed", &Self::speed);
    type.field("ForwardX", &Self::ForwardX).field("ForwardY", &Self::ForwardY);
    type.field("ForwardZ", &Self::ForwardZ).field("ReverseX", &Self::ReverseX);
    type.field("ReverseY", &Self::ReverseY).field("ReverseZ", &Self::ReverseZ);
}

void Rotator::OnFrame() {
    const float step = speed * static_cast<float>(Owner().InWorld().clock.Delta());
    const bool forward[] = {ForwardX, ForwardY, ForwardZ}, reverse[] = {ReverseX, ReverseY, ReverseZ};
    glm::quat rotation = Rotation(Owner().turn);
    for (const auto& [wanted, way] : {std::pair(forward, step), std::pair(reverse, -step)})
        for (int axis = 0; axis < 3; ++axis)
            if (wanted[axis]) {
                Vec3 turn(0);
                turn[axis] = way;
                rotation = rotation * Rotation(turn);
            }
    Owner().turn = Turn(glm::normalize(rotation));
}

// ---- who is there, and where ----

void CustomLayout::Describe(Type<CustomLayout>& type) {
    type.field("offset", &CustomLayout::offset).field("rootPos", &CustomLayout::rootPos);
}

void CustomLayout::OnFrame() {
    Vec2 place = rootPos;
    for (const auto& child : Owner().Children())
        if (child->Switched()) {
            if (const Ref<Rect> rect = child->Get<Rect>())
                rect->position = place;
            place += offset;
        }
}

void DelayedSetActive::Describe(Type<DelayedSetActive>& type) {
    type.field("targets", &DelayedSetActive::targets).field("frameDelay", &DelayedSetActive::frameDelay);
}

void DelayedSetActive::OnStarted() {
    StartRoutine(Wake());
}

Routine DelayedSetActive::Wake() {
    for (int i = 0; i < frameDelay; ++i)
        co_await NextFrame();
    for (const Ref<Object>& target : targets)
        if (target)
            target->Switch(true);
}

void SpawnWhenEnabled::Describe(Type<SpawnWhenEnabled>& type) {
    type.field("templates", &SpawnWhenEnabled::templates);
}

void SpawnWhenEnabled::OnEnabled() {
    MyExtensions::DestroyChildren(Owner());
    for (const Ref<Object>& each : templates)
        if (each)
            Owner().InWorld().Copy(*each, Owner());
}

void SpawnWhenEnabled::OnDisabled() {
    MyExtensions::DestroyChildren(Owner());
}
