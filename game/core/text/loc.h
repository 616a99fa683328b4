// The short way to a text, and keys with parameters.
#pragma once
#include "engine/base/number.h"
#include "engine/base/typed.h"
#include "game/core/text/figures.h"
#include "game/core/text/locale.h"

namespace MyExtensions {

inline std::string Loc(std::string_view key) {
    return Locale::Get(key);
}
inline std::string Loc(std::string_view key, std::string_view genders) {
    return Locale::GetGendered(key, genders);
}
inline std::string Loc(std::string_view key, int alt) {
    return Locale::GetAlt(key, alt);
}
// What is no key stays as it is.
inline std::string LocOrNot(std::string_view text) {
    const std::string found = Locale::Get(text, true);
    return found.empty() ? std::string(text) : found;
}

// "[LAP_OF]{3}{12}": the text reads them as {$1} and {$2}. One that is a key itself is translated, a large number
// is written as money is: 1,375.
template <class... Parameters> std::string WithParams(std::string_view key, const Parameters&... parameters) {
    const auto text = [](const auto& parameter) {
        using Given = std::remove_cvref_t<decltype(parameter)>;
        if constexpr (std::is_same_v<Given, int>)
            return Delimit(parameter);
        else if constexpr (std::is_arithmetic_v<Given>)
            return NumberText(parameter);
        else
            return std::string(parameter);
    };
    std::string result(key);
    ((result += "{" + text(parameters) + "}"), ...);
    return result;
}

} // namespace MyExtensions
