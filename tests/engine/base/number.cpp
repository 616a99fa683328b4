// Numbers as players, saves and scripts write them.
#include "engine/base/number.h"
#include "engine/base/random.h"
#include <cmath>
#include <gtest/gtest.h>
#include <limits>

namespace {
constexpr float Endless = std::numeric_limits<float>::infinity(), None = std::nanf("");

TEST(Number, HasOneTextForm) {
    // Negative zero loses its sign, also when rounding makes it, as -0.001 with two places does.
    // FixedText rounds a half away from zero, so 2.5 becomes 3.
    const std::pair<std::string, std::string> texts[] = {
        {NumberText(0.5f), "0.5"},
        {NumberText(-0.0f), "0"},
        {NumberText(12345678.0f), "1.234568E+07"},
        {NumberText(9999999.0f), "9999999"},
        {NumberText(0.0001f), "0.0001"},
        {NumberText(0.00001f), "1E-05"},
        {NumberText(0.1f + 0.2f), "0.3"},
        {NumberText(Endless), "Infinity"},
        {Grouped(-1234567), "-1,234,567"},
        {Grouped(-123), "-123"},
        {FixedText(2.5, 0), "3"},
        {FixedText(0.285f, 2), "0.29"},
        {FixedText(-0.001, 2), "0.00"},
        {FixedText(1e300, 1).substr(0, 3), "100"},
        {HtmlColour({1, 0.5f, 0, 1}), "#FF8000FF"},
    };
    for (const auto& [text, wanted] : texts)
        EXPECT_EQ(text, wanted);
}

TEST(Number, IsReadBackOrRefused) {
    // An empty optional means refused. "1,5" shows the difference: strictly it is no number, with
    // the signs swapped it is 1.5, and with the comma taken as a group mark it is 15. Too large is
    // refused, while too small becomes 0.
    const std::tuple<const char*, std::optional<float>, std::optional<float>, std::optional<float>> cases[] =
        {
            // text, strictly, with '.' and ',' swapped, with groups
            {"1.5", 1.5f, 1.5f, 1.5f},
            {" -2E+3\n", -2000, -2000, -2000},
            {"1,5", {}, 1.5f, 15},
            {"1,234.5", {}, {}, 1234.5f},
            {"", {}, {}, {}},
            {"+-1", {}, {}, {}},
            {"inf", {}, {}, {}},
            {"0x10", {}, {}, {}},
            {"1E+99", {}, {}, {}},
            {"1E-99", 0, 0, 0},
            {"12 cars", {}, {}, {}},
            {".", {}, {}, {}},
            {"3.402823E+38", 3.402823e38f, 3.402823e38f, 3.402823e38f},
        };
    for (const auto& [text, strict, tolerant, grouped] : cases) {
        EXPECT_EQ(ParseFloat(text), strict) << text;
        EXPECT_EQ(ParseTolerant(text), tolerant) << text;
        EXPECT_EQ(ParseGrouped(text), grouped) << text;
    }
    EXPECT_EQ(ParseInt(" +12 "), 12);
    // 2147483648 is one more than an int holds and must be refused, not wrapped.
    for (const char* wrong : {"3.5", "2147483648", "+-3", "", "1 2"})
        EXPECT_EQ(ParseInt(wrong), std::nullopt) << wrong;
    EXPECT_EQ(ParseFlag("True"), true);
    EXPECT_EQ(ParseFlag("yes"), std::nullopt);
}

TEST(Number, BecomesWholeWithoutSurprises) {
    // A half goes to the even neighbour, unlike in FixedText: 2.5 gives 2 and 3.5 gives 4.
    EXPECT_EQ(HalfEven(2.5), 2);
    EXPECT_EQ(HalfEven(3.5), 4);
    EXPECT_EQ(HalfEven(Endless), 0);
    EXPECT_EQ(Truncated(-2.9), -2);
    // Casting such values to int would be undefined in C++, so infinity stops at the largest int
    // and NaN becomes 0.
    EXPECT_EQ(Truncated(Endless), std::numeric_limits<int>::max());
    EXPECT_EQ(Truncated(None), 0);
}

TEST(Number, ColoursComeFromHtml) {
    // Each short digit is doubled, so f80 is FF8800, and a missing alpha counts as ff.
    EXPECT_EQ(ReadHtmlColour("#f80"), ReadHtmlColour("#FF8800ff"));
    EXPECT_EQ(ReadHtmlColour("Lime"), (Colour{0, 1, 0, 1}));
    for (const char* wrong : {"#ff", "#gg0000", "#-f00000", "rde", ""})
        EXPECT_EQ(ReadHtmlColour(wrong), std::nullopt) << wrong;
}

TEST(Chance, StaysInItsRangeAndCanBePutBack) {
    Random random(7);
    const Random kept = random;
    int counts[3] = {};
    // The upper bound is left out: -1, 0 and 1 land on indexes 0 to 2. A 2 would write past the
    // array.
    for (int i = 0; i < 3000; ++i)
        ++counts[random.Whole(-1, 2) + 1];
    for (const int count : counts)
        EXPECT_NEAR(count, 1000, 120);
    // The width of this range does not fit into an int.
    const int low = std::numeric_limits<int>::min(), high = std::numeric_limits<int>::max();
    EXPECT_LT(random.Whole(low, high), high);
    // An empty range gives its lower bound.
    EXPECT_EQ(random.Whole(5, 5), 5);
    // A copy carries the whole state, so two copies of kept go on alike whatever random has drawn
    // since.
    Random again = kept, same = kept;
    EXPECT_EQ(again.Bits(), same.Bits());
}
} // namespace
