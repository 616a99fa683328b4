// What shows one value in every frame.
#pragma once
#include "engine/animation/animator.h"
#include "engine/canvas/text.h"
#include "game/core/data/context.h"
#include <optional>

// A number for a state machine.
class ParameterFeed : public Component {
public:
    std::string floatTweakName; // a query of any kind
    std::string parameterName;
    Ref<Animator> animator;
    bool isInt = false;
    void OnStarted() override;
    void OnFrame() override;
    static void Describe(Type<ParameterFeed>& type);

private:
    std::optional<ContextQuery> query;
};

class TextFeed_LeagueNumber : public Component { // 1 is the top
public:
    Ref<Text> text;
    void OnFrame() override;
    static void Describe(Type<TextFeed_LeagueNumber>& type);
};

class TextFeed_EraNumber : public Component { // each league drives in its own decade
public:
    Ref<Text> text;
    void OnFrame() override;
    static void Describe(Type<TextFeed_EraNumber>& type);
};
