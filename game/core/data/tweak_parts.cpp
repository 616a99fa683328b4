#include "game/core/data/tweak_parts.h"
#include "engine/base/number.h"
#include "game/core/data/tweaks.h"

std::vector<Word> Words(AnimatedTweak::Type) {
    using Kind = AnimatedTweak::Type;
    return {{"Undefined", int(Kind::Undefined)},
            {"Int", int(Kind::Int)},
            {"Float", int(Kind::Float)},
            {"String", int(Kind::String)}};
}

void AnimatedTweak::OnLate() {
    switch (type) {
    case Type::Undefined:
        return;
    case Type::Int:
        return Tweaks::SetInt(tweakName, intVal);
    case Type::Float:
        return Tweaks::SetFloat(tweakName, floatVal);
    case Type::String:
        return Tweaks::SetString(tweakName, stringVal);
    }
}

void AnimatedTweak::Describe(::Type<AnimatedTweak>& type) {
    type.field("tweakName", &AnimatedTweak::tweakName).field("type", &AnimatedTweak::type);
    type.field("intVal", &AnimatedTweak::intVal).field("floatVal", &AnimatedTweak::floatVal);
    type.field("stringVal", &AnimatedTweak::stringVal);
}

void CycleTweak::Cycle(int dir) {
    const int lowest = Truncated(range.x), count = Truncated(range.y) - lowest + 1;
    if (count > 0)
        target->Set(lowest + (target->AsInt() + dir - lowest + count) % count);
}

void CycleTweak::Describe(Type<CycleTweak>& type) {
    type.field("tweakName", &CycleTweak::tweakName).field("range", &CycleTweak::range);
    type.operation("Cycle", &CycleTweak::Cycle);
}
