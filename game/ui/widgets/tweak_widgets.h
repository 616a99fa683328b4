// Controls that change a tweak, and state machines that follow one.
#pragma once
#include "engine/animation/animator.h"
#include "engine/canvas/button.h"
#include "engine/canvas/slider.h"
#include "game/core/data/tweak.h"

// Beside a slider, whose value it keeps equal to a tweak. Both may change it.
class TweakSlider : public Component {
public:
    enum class MaxType { DirectValue, TweakValue };

    Ref<Text> progressLabel; // shows the share of the maximum: 25%
    std::string valueTweak;
    MaxType maxType = MaxType::DirectValue;
    float maxVal = 1;
    std::string maxTweak;
    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<TweakSlider>& type);

private:
    void TakeValue();
    void ShowProgress();
    Ref<Slider> slider;
};
std::vector<Word> Words(TweakSlider::MaxType);

// The same for a toggle and a tweak that is 0 or 1.
class TweakToggle : public Component {
public:
    std::string tweak;
    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<TweakToggle>& type);

private:
    void TakeValue();
    Ref<Toggle> toggle;
};

// For the buttons beside a number, less and more.
class TweakAdjuster : public Component {
public:
    std::string tweakName;
    Vec2 limits{0, 1}; // the lowest and the highest value
    bool wrap = false; // goes on at the other end
    void Modify(float amount);
    static void Describe(Type<TweakAdjuster>& type);

private:
    Tweak* twk = nullptr;
};

class TweakToAnimInt : public Component {
public:
    Ref<Animator> anim;
    std::string tweakAndAnimName; // of the tweak and of the machine's whole number
    void OnFrame() override;
    static void Describe(Type<TweakToAnimInt>& type);
};

class LeagueNumberToAnimInt : public Component {
public:
    Ref<Animator> anim;
    std::string intParamName;
    void OnFrame() override;
    static void Describe(Type<LeagueNumberToAnimInt>& type);
};

// Called by a state that is entered: <enter call="SetTweakFromAnim.Enter" with="HeaderActive|1"/>
class SetTweakFromAnim : public Component {
public:
    std::string tweakNameValue; // for states that name no other
    void Enter(const std::string& other);
    static void Describe(Type<SetTweakFromAnim>& type);
};

class SetAnimatorBool : public Component {
public:
    std::string boolName;
    Ref<Animator> anim;
    void SetBool(bool value) { anim->SetFlag(boolName, value); }
    static void Describe(Type<SetAnimatorBool>& type);
};

// Keeps the machine's "State", which a hidden one forgets.
class ShowBuffState : public Component {
public:
    int state = 0;
    void SetState(int value);
    void OnEnabled() override { SetState(state); }
    static void Describe(Type<ShowBuffState>& type);

private:
    Ref<Animator> anim;
};
