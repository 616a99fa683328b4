// Several words of an enumeration at once, such as the layers that a ray meets: "Track, Car" in content.
#pragma once
#include "engine/base/text.h"
#include "engine/base/values.h"
#include <cstdint>
#include <initializer_list>

template <class Enum> struct Flags {
    std::uint32_t bits = 0; // one for each value of the enumeration, which has at most 32

    constexpr Flags() = default;
    constexpr Flags(std::initializer_list<Enum> words) {
        for (const Enum word : words)
            Set(word);
    }
    constexpr bool Has(Enum word) const { return bits >> static_cast<int>(word) & 1; }
    constexpr void Set(Enum word, bool on = true) {
        const std::uint32_t bit = 1u << static_cast<int>(word);
        bits = on ? bits | bit : bits & ~bit;
    }
    bool operator==(const Flags&) const = default;
};

template <class Enum> bool Read(std::string_view text, Flags<Enum>& value) {
    value = {};
    for (const std::string_view item : Split(text, ',')) {
        bool known = false;
        for (const Word& word : Words(Enum()))
            if (word.text == item) {
                value.Set(static_cast<Enum>(word.value));
                known = true;
            }
        if (!known)
            return false;
    }
    return true;
}

template <class Enum> std::string Written(const Flags<Enum>& value) {
    std::string text;
    for (const Word& word : Words(Enum()))
        if (value.Has(static_cast<Enum>(word.value)))
            text += (text.empty() ? "" : ", ") + std::string(word.text);
    return text;
}

template <class Enum> constexpr const char* WhatIs(const Flags<Enum>*) {
    return "words of its list, with commas between";
}
