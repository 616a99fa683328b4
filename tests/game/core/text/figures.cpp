#include "game/core/text/figures.h"
#include "game/core/text/loc.h"
#include <gtest/gtest.h>

namespace {
using namespace MyExtensions;

TEST(Figures, TimesAndMoney) {
    const std::pair<std::string, const char*> table[] = {
        {HoursMinutesAndSeconds(3725), "1:02:05"},
        {HoursMinutesAndSeconds(45), "0:00:45"},
        {MinutesSecondsHundredths(12345), "2:03.45"},
        {MinutesSecondsThousandths(725000), "1:12.500"},
        {MinutesSecondsThousandths(72.5f), "1:12.500"},
        {MinutesSecondsHundredths(59.999f), "0:59.99"},
        {MinutesSecondsHundredths(-0.5f), "--:--.--"},
        {MinutesSecondsHundredths(7.0f, 7), "--:--.--"},
        {MinutesSecondsHundredths(DidNotFinish), "[DNF]"},
        {SecondsHundredths(5.3f), "05.30"},
        {SecondsHundredths(61.25f), "1:01.25"},
        {SecondsHundredths(-1.0f), "--.--"},
        {Delimit(-1234567), "-1,234,567"},
        {ToBux(0), "<sprite index=37>0"},
        {GetBetween("a(b)c", "(", ")"), "b"},
        {GetBetween("a(b)c)", "", ")"), "a(b"},
        {GetBetween("abxycd", "xy", "!"), "ycd"},
        {GetBetweenOuter("a(b)c)d", "(", ")"), "b)c"},
        {GetBetweenOuter("a)b(c", "(", ")"), ""},
    };
    for (const auto& [text, wanted] : table)
        EXPECT_EQ(text, wanted);
}
} // namespace
