// Whatever one part of the game tells another by name: an answer of a context, the content of a tweak.
#pragma once
#include "engine/base/ref.h"
#include "engine/base/values.h"
#include <concepts>
#include <variant>

class Tweak;

class Value {
public:
    using Pair = glm::ivec2;

    Value() = default; // nothing
    Value(std::nullptr_t) {}
    Value(std::string text) : content(std::move(text)) {}
    Value(std::string_view text) : content(std::string(text)) {}
    Value(const char* text) : content(std::string(text)) {}
    template <std::integral T> Value(T number)
        : content(static_cast<std::conditional_t<std::same_as<T, bool>, bool, int>>(number)) {}
    Value(std::floating_point auto number) : content(static_cast<float>(number)) {}
    Value(const Colour& colour) : content(colour) {}
    Value(Pair pair) : content(pair) {}
    Value(Tweak& tweak) : content(&tweak) {} // reads as what it holds at that moment
    Value(Thing& object) : content(AnyRef(&object)) {}
    Value(const AnyRef& object) : content(object) {}

    explicit operator bool() const; // false for nothing, and for an object that is gone
    std::string Text() const;       // empty for nothing
    float ToFloat() const;          // 0 for what is no number; in texts ',' groups digits: 1,5 is 15
    int ToInt() const;              // the nearest, halves to the even one; texts must hold a whole number

    // What it holds, when that is a T; else an empty one: no object, "", 0, transparent black.
    template <class T> auto As() const {
        if constexpr (std::derived_from<T, Thing>) {
            return Ref<T>(dynamic_cast<T*>(Object()));
        } else {
            const Value plain = Plain();
            const T* held = std::get_if<T>(&plain.content);
            return held ? *held : Empty<T>();
        }
    }
    Thing* Object() const;  // null when it is none
    Tweak* AsTweak() const; // the same
    bool operator==(const Value&) const = default;

private:
    template <class T> static T Empty() {
        if constexpr (std::same_as<T, Colour>)
            return {0, 0, 0, 0};
        else
            return T{};
    }
    Value Plain() const; // what a tweak holds, instead of the tweak

    std::variant<std::monostate, std::string, int, float, bool, Colour, Pair, Tweak*, AnyRef> content;
};

// How texts stand in a list: letters by the alphabet, small ones before capitals only when that is all the
// difference; other signs and digits come first. Below 0, 0 or above 0.
int CompareTexts(std::string_view one, std::string_view other);

namespace MyExtensions {
inline float ToFloat(const Value& value) {
    return value.ToFloat();
}
inline int ToInt(const Value& value) {
    return value.ToInt();
}
} // namespace MyExtensions
