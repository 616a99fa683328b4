#include "game/core/data/value.h"
#include "engine/base/number.h"
#include "engine/scene/object.h"
#include "game/core/data/tweak.h"

namespace {
template <class... F> struct Either : F... { using F::operator()...; };

std::string TextOf(Thing* object) {
    const auto* component = dynamic_cast<Component*>(object);
    if (const auto* on = component ? &component->Owner() : dynamic_cast<Object*>(object))
        return on->GetName().Text();
    return "";
}
} // namespace

Value::operator bool() const {
    if (const auto* object = std::get_if<AnyRef>(&content))
        return static_cast<bool>(*object);
    return !std::holds_alternative<std::monostate>(content);
}

Thing* Value::Object() const {
    if (AsTweak())
        return Plain().Object();
    const auto* object = std::get_if<AnyRef>(&content);
    return object ? object->Target() : nullptr;
}

Tweak* Value::AsTweak() const {
    const auto* tweak = std::get_if<Tweak*>(&content);
    return tweak ? *tweak : nullptr;
}

Value Value::Plain() const {
    Tweak* tweak = AsTweak();
    return tweak ? tweak->AsObject() : *this;
}

std::string Value::Text() const {
    return std::visit(Either{
                          [](std::monostate) { return std::string(); },
                          [](const std::string& text) { return text; },
                          [](int number) { return NumberText(number); },
                          [](float number) { return NumberText(number); },
                          [](bool flag) { return FlagText(flag); },
                          [](const Colour& colour) { return ColourText(colour); },
                          [](Pair pair) { return NumberText(pair.x) + ", " + NumberText(pair.y); },
                          [](Tweak* tweak) { return tweak->AsString(); },
                          [](const AnyRef& object) { return TextOf(object.Target()); },
                      },
                      content);
}

float Value::ToFloat() const {
    return std::visit(Either{
                          [](const auto&) { return 0.0f; },
                          [](const std::string& text) { return ParseGrouped(text).value_or(0); },
                          [](int number) { return static_cast<float>(number); },
                          [](float number) { return number; },
                          [](bool flag) { return flag ? 1.0f : 0.0f; },
                          [](Tweak* tweak) { return tweak->AsFloat(); },
                      },
                      content);
}

int Value::ToInt() const {
    return std::visit(Either{
                          [](const auto&) { return 0; },
                          [](const std::string& text) { return ParseInt(text).value_or(0); },
                          [](int number) { return number; },
                          [](float number) { return HalfEven(number); },
                          [](bool flag) { return flag ? 1 : 0; },
                          [](Tweak* tweak) { return tweak->AsInt(); },
                      },
                      content);
}

// ---- order ----

namespace {
// Signs, digits, letters, then what is not ASCII; capitals beside their small letters.
int Rank(char letter) {
    const int code = static_cast<unsigned char>(letter);
    if (letter >= '0' && letter <= '9')
        return 0x100 + code;
    if (letter >= 'A' && letter <= 'Z')
        return 0x200 + code + 32;
    if (letter >= 'a' && letter <= 'z')
        return 0x200 + code;
    return code < 128 ? code : 0x300 + code;
}
} // namespace

int CompareTexts(std::string_view one, std::string_view other) {
    int capital = 0; // who has the first capital where the other has a small letter
    for (std::size_t i = 0; i < one.size() && i < other.size(); ++i) {
        if (const int difference = Rank(one[i]) - Rank(other[i]))
            return difference;
        if (capital == 0)
            capital = other[i] - one[i];
    }
    if (one.size() != other.size())
        return one.size() < other.size() ? -1 : 1;
    return capital;
}
