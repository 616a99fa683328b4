// Several values in one text, as saves hold them: apart by '|'. A '|' in a value travels as a control
// character that nobody can type.
#pragma once
#include "engine/base/number.h"
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

std::string Packed(std::string_view text);    // the field for a text
std::string Unpacked(std::string_view field); // and the text again

std::vector<std::string_view> Fields(std::string_view record, char separator = '|'); // empty ones too

// A value as a field. Enumerations go by their words.
inline std::string FieldText(const std::string& value) {
    return Packed(value);
}
inline std::string FieldText(const char* value) {
    return Packed(value);
}
template <class T> std::string FieldText(const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        return FlagText(value);
    } else if constexpr (std::is_enum_v<T>) {
        for (const auto& word : Words(T()))
            if (word.value == static_cast<int>(value))
                return std::string(word.text);
        return NumberText(static_cast<int>(value));
    } else {
        return NumberText(value);
    }
}

namespace MyExtensions {
bool SameWord(std::string_view one, std::string_view other); // whatever its capitals

// A saved value, whatever decimal point it was written with: 1,5 is 1.5. None when it is no T.
template <class T> std::optional<T> CultureSafeParse(std::string_view text) {
    if constexpr (std::is_same_v<T, bool>) {
        return ParseFlag(text);
    } else if constexpr (std::is_same_v<T, int>) {
        return ParseInt(text);
    } else if constexpr (std::is_same_v<T, float>) {
        return ParseTolerant(text);
    } else if constexpr (std::is_enum_v<T>) {
        const std::optional<int> number = ParseInt(text);
        for (const auto& word : Words(T()))
            if (number ? *number == word.value : SameWord(word.text, text))
                return static_cast<T>(word.value);
        return {};
    } else {
        return T(text);
    }
}
} // namespace MyExtensions
