#include "game/core/text/unescape.h"
#include "game/core/text/cases.h"
#include <charconv>

namespace {
// Takes a number off the text: exactly `least` to `most` digits.
std::optional<char32_t> TakeNumber(std::string_view& text, std::size_t least, std::size_t most, int base) {
    std::uint32_t number = 0;
    const char* begin = text.data();
    const auto [end, error] = std::from_chars(begin, begin + std::min(most, text.size()), number, base);
    const auto length = static_cast<std::size_t>(end - begin);
    if (error != std::errc() || length < least)
        return {};
    text.remove_prefix(length);
    return number;
}

// What follows a backslash.
std::optional<char32_t> TakeEscape(std::string_view& text) {
    constexpr std::string_view Letters = "ntrabefv", Meant = "\n\t\r\a\b\x1b\f\v";
    if (text.empty())
        return {};
    const char first = text[0];
    if (first >= '0' && first <= '7')
        return TakeNumber(text, 1, 3, 8);
    text.remove_prefix(1);
    if (first == 'x')
        return TakeNumber(text, 2, 2, 16);
    if (first == 'u') {
        const std::optional<char32_t> code = TakeNumber(text, 4, 4, 16);
        return code && *code >= 0xd800 && *code < 0xe000 ? std::nullopt : code; // halves of letters
    }
    if (first == 'c' && !text.empty() && std::isalpha(static_cast<unsigned char>(text[0]))) {
        const char32_t code = text[0] & 0x1f;
        text.remove_prefix(1);
        return code;
    }
    if (const std::size_t known = Letters.find(first); known != Letters.npos)
        return Meant[known];
    if (std::isalnum(static_cast<unsigned char>(first)) || first == '_')
        return {};
    return static_cast<unsigned char>(first);
}
} // namespace

std::optional<std::string> Unescaped(std::string_view text) {
    std::string result;
    for (std::size_t slash; (slash = text.find('\\')) != text.npos;) {
        result += text.substr(0, slash);
        text.remove_prefix(slash + 1);
        if (!text.empty() && static_cast<unsigned char>(text[0]) >= 0x80)
            continue; // a letter beyond ASCII stands for itself
        const std::optional<char32_t> letter = TakeEscape(text);
        if (!letter)
            return {};
        AppendUtf8(result, *letter);
    }
    return result += text;
}
