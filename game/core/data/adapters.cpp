#include "game/core/data/adapters.h"

Value ExpressionProxy::Contextualise(std::string_view key) {
    if (key == "Expression" && expression != "Live")
        return expression;
    return source ? source->Contextualise(key) : Value();
}

namespace {
using Car = SlotCarAppearance;

template <auto Member> Value Of(const Car& car) {
    return car.*Member;
}

constexpr std::pair<std::string_view, Value (*)(const Car&)> Properties[] = {
    {"LiveryA", Of<&Car::liveryA>},
    {"LiveryB", Of<&Car::liveryB>},
    {"SponsorA", Of<&Car::sponsorA>},
    {"SponsorB", Of<&Car::sponsorB>},
    {"SponsorC", Of<&Car::sponsorC>},
    {"SponsorD", Of<&Car::sponsorD>},
    {"SponsorE", Of<&Car::sponsorE>},
    {"SponsorATime", Of<&Car::sponsorATime>},
    {"SponsorBTime", Of<&Car::sponsorBTime>},
    {"SponsorCTime", Of<&Car::sponsorCTime>},
    {"SponsorDTime", Of<&Car::sponsorDTime>},
    {"SponsorETime", Of<&Car::sponsorETime>},
    {"MobileControlMethod", Of<&Car::mobileControlMethod>},
};
} // namespace

Value SlotCarAppearance::Contextualise(std::string_view key) {
    if (key == "BodyShell")
        return Value::Pair(bodyShell, bodyShellPattern);
    if (key == "BodyShellName")
        return Localised("[SHELL_NAME_" + std::to_string(bodyShell) + "]");
    for (const auto& [name, read] : Properties)
        if (name == key)
            return read(*this);
    return BaseContext::Contextualise(key);
}

Colour ColoursAndGradients::RelationshipGradient(float relationship) const {
    return relationshipGradient.At(std::clamp((relationship + 3) / 6, 0.0f, 1.0f));
}

void ColoursAndGradients::Describe(Type<ColoursAndGradients>& type) {
    type.field("relationshipGradient", &ColoursAndGradients::relationshipGradient);
}
