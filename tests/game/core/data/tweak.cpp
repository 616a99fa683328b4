#include "game/core/data/tweak.h"
#include "engine/base/log.h"
#include <gtest/gtest.h>

namespace {
// What each kind makes of what it is given: as text, as saved, as float, as int.
TEST(Tweak, EachKindConverts) {
    StringTweak text;
    IntTweak whole, grouped;
    grouped.MakeDelimited();
    FloatTweak number;
    ColorTweak colour;
    const struct {
        Tweak& tweak;
        std::string shown, saved;
        float asFloat;
        int asInt;
    } table[] = {
        {text.Set(0.1f), "0.1", "0.1", 0.1f, 0},
        {whole.Set(-2.9f), "-2", "-2", -2, -2},
        {grouped.Set(1234567), "1,234,567", "1234567", 1234567, 1234567},
        {number.Set("1,5"), "15", "15", 15, 15},
        {colour.Set("red"), "RGBA(1.000, 0.000, 0.000, 1.000)", "#FF0000FF", 0, 0},
    };
    for (const auto& row : table) {
        EXPECT_EQ(row.tweak.AsString(), row.shown);
        EXPECT_EQ(row.tweak.AsSaveString(), row.saved);
        EXPECT_EQ(row.tweak.AsFloat(), row.asFloat) << row.shown;
        EXPECT_EQ(row.tweak.AsInt(), row.asInt) << row.shown;
    }
    EXPECT_EQ(grouped.Export("Bux"), "Delimited:(Bux|1234567)");
    grouped.value = -1234;
    EXPECT_EQ(grouped.AsString(), "-1,234");
}

TEST(Tweak, WhatAKindCannotTakeChangesNothing) {
    std::vector<std::string> errors;
    LogListener listener([&](Level level, std::string_view line) {
        if (level == Level::Error)
            errors.emplace_back(line);
    });
    IntTweak whole;
    FloatTweak number;
    ColorTweak colour;
    StringTweak text;
    whole.Set(7).Set(Colour()).Set("seven");
    number.Set(0.5f).Set(Colour()).Set("half");
    colour.Set("blue").Set(1).Set(1.0f).Set(Value("red"));
    text.Set("kept").Set(Value("other"));
    EXPECT_EQ(whole.value, 7);
    EXPECT_EQ(number.value, 0.5f);
    EXPECT_EQ(colour.value, (Colour{0, 0, 1, 1}));
    EXPECT_EQ(text.value, "kept");
    EXPECT_EQ(errors, (std::vector<std::string>{"Trying to set an int tweak to a colour.",
                                                "Trying to set a float tweak to a colour.",
                                                "Trying to set a colour tweak to an int.",
                                                "Trying to set a colour tweak to a float."}));
    colour.Set("no colour");
    EXPECT_EQ(colour.value, (Colour{0, 0, 0, 0}));
}

TEST(Tweak, ObjectsComeAndGo) {
    ObjectTweak any;
    EXPECT_EQ(any.Set(2.5f).AsInt(), 2);
    EXPECT_EQ(any.Set(3.5f).AsInt(), 4);
    EXPECT_EQ(any.Set("3.5").AsInt(), 0);
    EXPECT_EQ(any.Compare(any), -1);
    any.Set(Value(any)); // would ask itself for ever
    EXPECT_EQ(any.AsString(), "3.5");
    {
        Thing thing;
        any.Set(Value(thing));
        EXPECT_EQ(any.AsObject().Object(), &thing);
    }
    EXPECT_FALSE(any.AsObject());
    EXPECT_EQ(any.AsString(), "");
}

TEST(Value, NumbersOutOfAnything) {
    IntTweak money;
    money.value = 1500;
    const struct {
        Value value;
        float asFloat;
        int asInt;
    } table[] = {
        {2.5f, 2.5f, 2},     {3.5f, 3.5f, 4},   {"3.5", 3.5f, 0}, {" 12 ", 12, 12},
        {"1,5", 15, 0},      {true, 1, 1},      {{}, 0, 0},       {"UNKNOWN Bux", 0, 0},
        {money, 1500, 1500}, {1e20f, 1e20f, 0}, {Colour(), 0, 0},
    };
    for (const auto& row : table) {
        EXPECT_EQ(row.value.ToFloat(), row.asFloat) << row.value.Text();
        EXPECT_EQ(row.value.ToInt(), row.asInt) << row.value.Text();
    }
}

TEST(Value, TextsStandInTheOrderOfAList) {
    const std::vector<std::string> order{"", "_", "1", "10", "2", "a", "A", "ab", "b", "B", "c"};
    for (std::size_t i = 0; i < order.size(); ++i)
        for (std::size_t j = 0; j < order.size(); ++j) {
            const int answer = CompareTexts(order[i], order[j]);
            EXPECT_EQ(answer < 0 ? -1 : answer > 0, i < j ? -1 : i > j) << order[i] << " " << order[j];
        }
}
} // namespace
