// Numbers, flags and colours as text and back: the same form for saves, screens and scripts, on every
// machine.
#pragma once
#include "engine/base/values.h"
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

std::string NumberText(float value); // up to 7 significant digits: 0.5, 12345.67, 1.234568E+07
std::string NumberText(int value);
std::string Grouped(std::int64_t value);           // 1,234,567
std::string FixedText(double value, int decimals); // 2.50; halves go away from zero
std::string FixedText(float value, int decimals);  // of the number that is meant: 0.285f is 0.285
inline std::string FlagText(bool value) {
    return value ? "True" : "False";
}

// Blanks around a number are passed over; anything else that does not belong to it makes it none.
std::optional<float> ParseFloat(std::string_view text);    // 1.5, -2E+3
std::optional<int> ParseInt(std::string_view text);        // digits with a sign at most
std::optional<float> ParseTolerant(std::string_view text); // also with '.' and ',' swapped: 1,5 is 1.5
std::optional<float> ParseGrouped(std::string_view text);  // ',' between digits is ignored: 1,5 is 15
std::optional<bool> ParseFlag(std::string_view text);      // True, false

int HalfEven(double value);  // the nearest whole number, halves to the even one; 0 when no int can hold it
int Truncated(double value); // towards zero, at most the largest int; 0 for not-a-number

std::optional<Colour> ReadHtmlColour(std::string_view text); // #RGB, #RGBA, #RRGGBB, #RRGGBBAA or a name
std::string HtmlColour(const Colour& colour);                // #RRGGBBAA
