#include "engine/base/number.h"
#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <limits>

namespace {
std::string_view Trimmed(std::string_view text) {
    constexpr const char* blanks = " \t\r\n";
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    return text.substr(0, text.find_last_not_of(blanks) + 1);
}

// Takes a sign off. What follows must begin like a number: from_chars would take "inf" and a second sign.
bool TakeSign(std::string_view& text) {
    const bool minus = text.starts_with('-');
    if (minus || text.starts_with('+'))
        text.remove_prefix(1);
    return minus;
}

bool IsDigit(char letter) {
    return letter >= '0' && letter <= '9';
}

bool SameWord(std::string_view one, std::string_view other) {
    auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
    return std::ranges::equal(one, other, {}, lower, lower);
}

std::string Infinite(double value) {
    return std::isnan(value) ? "NaN" : value < 0 ? "-Infinity" : "Infinity";
}
} // namespace

// ---- to text ----

std::string NumberText(float value) {
    if (!std::isfinite(value))
        return Infinite(value);
    std::array<char, 32> text;
    const auto end = std::to_chars(text.data(), text.data() + text.size(), value == 0 ? 0 : value,
                                   std::chars_format::general, 7)
                         .ptr;
    std::ranges::replace(text.data(), end, 'e', 'E');
    return {text.data(), end};
}

std::string NumberText(int value) {
    return std::to_string(value);
}

std::string Grouped(std::int64_t value) {
    std::string text = std::to_string(value);
    const std::size_t first = value < 0 ? 1 : 0;
    for (std::size_t place = text.size(); place > first + 3;)
        text.insert(place -= 3, 1, ',');
    return text;
}

std::string FixedText(double value, int decimals) {
    if (!std::isfinite(value))
        return Infinite(value);
    // A step away from zero decides exact halves and changes nothing else that could be seen.
    const double nudged = std::nextafter(value, std::copysign(std::numeric_limits<double>::max(), value));
    std::array<char, 400> text;
    const auto end = std::to_chars(text.data(), text.data() + text.size(), value == 0 ? 0 : nudged,
                                   std::chars_format::fixed, std::clamp(decimals, 0, 20))
                         .ptr;
    std::string_view result(text.data(), end);
    if (result.starts_with('-') && result.find_first_not_of("-0.") == result.npos)
        result.remove_prefix(1); // nothing is left of -0.001
    return std::string(result);
}

std::string FixedText(float value, int decimals) {
    std::array<char, 32> text;
    const auto end = std::to_chars(text.data(), text.data() + text.size(), value).ptr;
    double meant = value;
    std::from_chars(text.data(), end, meant);
    return FixedText(meant, decimals);
}

// ---- from text ----

std::optional<float> ParseFloat(std::string_view text) {
    text = Trimmed(text);
    const bool minus = TakeSign(text);
    float value = 0;
    if (text == "Infinity") {
        value = std::numeric_limits<float>::infinity();
    } else if (text == "NaN") {
        value = std::numeric_limits<float>::quiet_NaN();
    } else {
        if (text.empty() || !(IsDigit(text[0]) || (text[0] == '.' && text.size() > 1)))
            return {};
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        const bool tiny = error == std::errc::result_out_of_range && text.find_first_of("eE") != text.npos &&
                          text[text.find_first_of("eE") + 1] == '-';
        if (end != text.data() + text.size() || (error != std::errc() && !tiny))
            return {};
    }
    return minus ? -value : value;
}

std::optional<int> ParseInt(std::string_view text) {
    text = Trimmed(text);
    if (text.starts_with('+') && text.size() > 1 && IsDigit(text[1]))
        text.remove_prefix(1);
    int value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size())
        return {};
    return value;
}

std::optional<float> ParseTolerant(std::string_view text) {
    if (const auto value = ParseFloat(text))
        return value;
    std::string swapped(text);
    const bool point = text.find('.') != text.npos;
    std::ranges::replace(swapped, point ? '.' : ',', point ? ',' : '.');
    return ParseFloat(swapped);
}

std::optional<float> ParseGrouped(std::string_view text) {
    std::string plain;
    for (const char letter : text)
        if (letter != ',' || plain.empty() || !IsDigit(plain.back()) || plain.find('.') != plain.npos)
            plain += letter;
    return ParseFloat(plain);
}

std::optional<bool> ParseFlag(std::string_view text) {
    text = Trimmed(text);
    if (SameWord(text, "true"))
        return true;
    if (SameWord(text, "false"))
        return false;
    return {};
}

// ---- to whole numbers ----

int HalfEven(double value) {
    const double whole = std::nearbyint(value); // the processor's way of rounding, which nobody changes
    return whole >= std::numeric_limits<int>::min() && whole <= std::numeric_limits<int>::max()
               ? static_cast<int>(whole)
               : 0;
}

int Truncated(double value) {
    if (std::isnan(value))
        return 0;
    return static_cast<int>(
        std::clamp<double>(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

// ---- colours ----

namespace {
constexpr std::pair<std::string_view, std::uint32_t> NamedColours[] = {
    {"red", 0xff0000ff},     {"cyan", 0x00ffffff},    {"blue", 0x0000ffff},      {"darkblue", 0x0000a0ff},
    {"purple", 0x800080ff},  {"yellow", 0xffff00ff},  {"lightblue", 0xadd8e6ff}, {"lime", 0x00ff00ff},
    {"fuchsia", 0xff00ffff}, {"white", 0xffffffff},   {"silver", 0xc0c0c0ff},    {"grey", 0x808080ff},
    {"black", 0x000000ff},   {"orange", 0xffa500ff},  {"brown", 0xa52a2aff},     {"maroon", 0x800000ff},
    {"green", 0x008000ff},   {"olive", 0x808000ff},   {"navy", 0x000080ff},      {"teal", 0x008080ff},
    {"aqua", 0x00ffffff},    {"magenta", 0xff00ffff},
};

Colour FromBits(std::uint32_t bits) {
    auto channel = [&](int shift) { return static_cast<float>(bits >> shift & 255) / 255; };
    return {channel(24), channel(16), channel(8), channel(0)};
}
} // namespace

std::optional<Colour> ReadHtmlColour(std::string_view text) {
    text = Trimmed(text);
    if (!text.starts_with('#')) {
        for (const auto& [name, bits] : NamedColours)
            if (SameWord(name, text))
                return FromBits(bits);
        return {};
    }
    std::string digits(text.substr(1));
    if (digits.size() == 3 || digits.size() == 4) // each digit stands for two
        for (std::size_t place = digits.size(); place-- > 0;)
            digits.insert(place, 1, digits[place]);
    if (digits.size() == 6)
        digits += "ff";
    std::uint32_t bits = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), bits, 16);
    if (digits.size() != 8 || error != std::errc() || end != digits.data() + digits.size())
        return {};
    return FromBits(bits);
}

std::string HtmlColour(const Colour& colour) {
    std::string text = "#";
    for (const float channel : {colour.red, colour.green, colour.blue, colour.alpha}) {
        const int value = std::clamp(HalfEven(channel * 255.0), 0, 255);
        for (const int digit : {value >> 4, value & 15})
            text += "0123456789ABCDEF"[digit];
    }
    return text;
}
