// What scenes do with tweaks by themselves.
#pragma once
#include "game/core/data/context.h"
#include <optional>

// An animation moves a value here, and the tweak follows in every frame.
class AnimatedTweak : public Component {
public:
    enum class Type { Undefined, Int, Float, String };

    std::string tweakName;
    int intVal = 0;
    float floatVal = 0;
    std::string stringVal;
    Type type = Type::Undefined;

    void OnLate() override;
    static void Describe(::Type<AnimatedTweak>& type);
};
std::vector<Word> Words(AnimatedTweak::Type);

// Steps through a range of whole numbers, round and round.
class CycleTweak : public Component {
public:
    std::string tweakName; // or any other query
    Vec2 range{0};         // lowest and highest, whole numbers
    void Cycle(int dir);
    void OnCreated() override { target.emplace(tweakName); }
    static void Describe(Type<CycleTweak>& type);

private:
    std::optional<ContextQuery> target;
};
