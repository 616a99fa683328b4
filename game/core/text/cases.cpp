#include "game/core/text/cases.h"
#include <cstdint>

namespace {
constexpr char32_t SharpS = 0xdf, CapitalSharpS = 0xf08d, CapitalIWithDot = 0x130, SmallIWithoutDot = 0x131;

// Small letters whose capitals stand `distance` before them; `every` second one only where the two alternate.
struct Range {
    char32_t first, last;
    std::int32_t distance;
    std::uint32_t every = 1;
};
constexpr Range Ranges[] = {
    {'a', 'z', 32},       {0xe0, 0xf6, 32},       {0xf8, 0xfe, 32},       {0xff, 0xff, -121},
    {0x101, 0x12f, 1, 2}, {0x133, 0x137, 1, 2},   {0x13a, 0x148, 1, 2},   {0x14b, 0x177, 1, 2},
    {0x17a, 0x17e, 1, 2}, {0x219, 0x21b, 1, 2},   {0x3ac, 0x3ac, 38},     {0x3ad, 0x3af, 37},
    {0x3b1, 0x3c1, 32},   {0x3c3, 0x3cb, 32},     {0x3cc, 0x3cc, 64},     {0x3cd, 0x3ce, 63},
    {0x430, 0x44f, 32},   {0x450, 0x45f, 80},     {0x461, 0x481, 1, 2},   {0x48b, 0x4bf, 1, 2},
    {0x4d1, 0x52f, 1, 2}, {0x1e01, 0x1e95, 1, 2}, {0x1ea1, 0x1eff, 1, 2},
};

char32_t Upper(char32_t letter) {
    if (letter == SmallIWithoutDot)
        return 'I';
    if (letter == 0x3c2) // the sigma that ends a Greek word
        return 0x3a3;
    for (const Range& range : Ranges)
        if (letter >= range.first && letter <= range.last && (letter - range.first) % range.every == 0)
            return static_cast<char32_t>(static_cast<std::int32_t>(letter) - range.distance);
    return letter;
}

char32_t Lower(char32_t letter) {
    if (letter == CapitalIWithDot)
        return 'i';
    for (const Range& range : Ranges) {
        const auto small = static_cast<char32_t>(static_cast<std::int32_t>(letter) + range.distance);
        if (small >= range.first && small <= range.last && (small - range.first) % range.every == 0)
            return small;
    }
    return letter;
}

// Calls a function with each letter. Broken bytes are passed on as they are.
template <class Letter, class Byte> void Walk(std::string_view text, Letter&& letter, Byte&& byte) {
    for (std::size_t i = 0; i < text.size();) {
        const auto first = static_cast<unsigned char>(text[i]);
        const std::size_t length = first < 0x80    ? 1
                                   : first >= 0xf0 ? 4
                                   : first >= 0xe0 ? 3
                                   : first >= 0xc2 ? 2
                                                   : 0;
        char32_t code = length < 2 ? first : first & (0xffu >> (length + 1));
        std::size_t read = 1;
        for (; read < length && i + read < text.size() && (text[i + read] & 0xc0) == 0x80; ++read)
            code = code << 6 | (text[i + read] & 0x3f);
        if (read == length)
            letter(code);
        else
            byte(text.substr(i, read));
        i += read;
    }
}

template <class Change> std::string Changed(std::string_view text, Change&& change) {
    std::string result;
    result.reserve(text.size());
    Walk(
        text, [&](char32_t letter) { change(result, letter); },
        [&](std::string_view bytes) { result += bytes; });
    return result;
}
} // namespace

void AppendUtf8(std::string& text, char32_t letter) {
    if (letter < 0x80) {
        text += static_cast<char>(letter);
        return;
    }
    const int more = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
    constexpr unsigned char Leads[] = {0, 0xc0, 0xe0, 0xf0};
    text += static_cast<char>(Leads[more] | letter >> 6 * more);
    for (int i = more - 1; i >= 0; --i)
        text += static_cast<char>(0x80 | (letter >> 6 * i & 0x3f));
}

char32_t UpperLetter(char32_t letter, Capitals rules) {
    if (rules == Capitals::German && letter == SharpS)
        return CapitalSharpS;
    if (rules == Capitals::Turkish && letter == 'i')
        return CapitalIWithDot;
    return Upper(letter);
}

std::string UpperCase(std::string_view text, Capitals rules) {
    return Changed(text, [rules](std::string& result, char32_t letter) {
        if (rules == Capitals::German && letter == SharpS)
            result += "SS";
        else
            AppendUtf8(result, UpperLetter(letter, rules));
    });
}

std::string LowerCase(std::string_view text) {
    return Changed(text, [](std::string& result, char32_t letter) { AppendUtf8(result, Lower(letter)); });
}
