#include "game/core/text/figures.h"
#include "engine/base/number.h"
#include "game/core/text/locale.h"

namespace {
std::string Digits(int value, std::size_t least) {
    const std::string digits = std::to_string(value);
    return std::string(least - std::min(least, digits.size()), '0') + digits;
}

// Minutes, seconds and a fraction with so many digits, of which one second has `whole`.
std::string Written(int time, int whole, std::size_t digits) {
    return std::to_string(time / (60 * whole)) + ":" + Digits(time / whole % 60, 2) + "." +
           Digits(time % whole, digits);
}

// What is shown instead of a time that is none.
std::string NoTime(float seconds, float invalid, const char* dashes) {
    if (seconds == MyExtensions::DidNotFinish)
        return Locale::Get("[DNF]");
    return seconds < 0 || seconds == invalid ? dashes : "";
}

std::string Coloured(const char* colour, std::string_view text) {
    return "<color=" + std::string(colour) + ">" + std::string(text) + "</color>";
}
} // namespace

namespace MyExtensions {

std::string HoursMinutesAndSeconds(int seconds) {
    return std::to_string(seconds / 3600) + ":" + Digits(seconds / 60 % 60, 2) + ":" +
           Digits(seconds % 60, 2);
}
std::string MinutesSecondsHundredths(int hundredths) {
    return Written(hundredths, 100, 2);
}
std::string MinutesSecondsThousandths(int tenThousandths) {
    return Written(tenThousandths / 10, 1000, 3);
}
std::string MinutesSecondsHundredths(float seconds, float invalid) {
    const std::string none = NoTime(seconds, invalid, "--:--.--");
    return none.empty() ? Written(Truncated(seconds * 100), 100, 2) : none;
}
std::string MinutesSecondsThousandths(float seconds, float invalid) {
    const std::string none = NoTime(seconds, invalid, "--:--.--");
    return none.empty() ? Written(Truncated(seconds * 1000), 1000, 3) : none;
}
std::string SecondsHundredths(float seconds, float invalid) {
    const std::string none = NoTime(seconds, invalid, "--.--");
    const int time = Truncated(seconds * 100);
    if (!none.empty())
        return none;
    return time >= 6000 ? Written(time, 100, 2) : Digits(time / 100, 2) + "." + Digits(time % 100, 2);
}

std::string ToBux(int amount) {
    return "<sprite index=37>" + Grouped(amount);
}
std::string ToStaff(int amount) {
    return "<sprite index=61>" + Grouped(amount);
}
std::string Delimit(int amount) {
    return Grouped(amount);
}
std::string PlayerOrder(int number) {
    return "P" + std::to_string(number);
}

std::string Bold(std::string_view text) {
    return "<b>" + std::string(text) + "</b>";
}
std::string RTGreen(std::string_view text) {
    return Coloured("#30FF00", text);
}
std::string RTRed(std::string_view text) {
    return Coloured("#FF0000", text);
}
std::string RTBlue(std::string_view text) {
    return Coloured("#0080FF", text);
}

std::string GetBetween(std::string_view line, std::string_view before, std::string_view behind) {
    const std::size_t start = before.empty() ? 0 : line.find(before) + 1; // 0 when it does not occur
    return std::string(line.substr(start, std::min(line.find(behind, start), line.size()) - start));
}
std::string GetBetweenOuter(std::string_view line, std::string_view before, std::string_view behind) {
    const std::size_t start = before.empty() ? 0 : line.find(before) + 1;
    const std::size_t end = std::min(line.rfind(behind), line.size());
    return std::string(line.substr(start, std::max(end, start) - start));
}

} // namespace MyExtensions
