// How times, money and counts are written, everywhere in the game, and marks for coloured texts.
#pragma once
#include <limits>
#include <string>
#include <string_view>

namespace MyExtensions {

constexpr float DidNotFinish = std::numeric_limits<float>::max(); // instead of a time; shown as such

std::string HoursMinutesAndSeconds(int seconds);           // 1:02:05
std::string MinutesSecondsHundredths(int hundredths);      // 2:03.45
std::string MinutesSecondsThousandths(int tenThousandths); // 1:12.500, as hot laps are stored
// Seconds. A time never looks longer than it is; one below 0, or the invalid one, is shown as "--:--.--".
std::string MinutesSecondsHundredths(float seconds, float invalid = -1);
std::string MinutesSecondsThousandths(float seconds, float invalid = -1);
std::string SecondsHundredths(float seconds, float invalid = -1); // 05.30, from a minute on 1:01.25

std::string ToBux(int amount);       // with the sign of our money
std::string ToStaff(int amount);     // with the sign for people
std::string Delimit(int amount);     // 1,234,567
std::string PlayerOrder(int number); // P1

std::string Bold(std::string_view text);
std::string RTGreen(std::string_view text);
std::string RTRed(std::string_view text);
std::string RTBlue(std::string_view text);

// From behind the first letter of `before` to the next `behind`, or to the last one for the outer form.
std::string GetBetween(std::string_view line, std::string_view before, std::string_view behind);
std::string GetBetweenOuter(std::string_view line, std::string_view before, std::string_view behind);

} // namespace MyExtensions
