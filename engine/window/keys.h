// The keys of a keyboard: each has a number and a name that saved bindings keep.
#pragma once
#include <span>
#include <string_view>

constexpr int KeyCount = 320; // every number lies below

struct KeyName {
    std::string_view name; // "LeftArrow"
    int key;
    int code; // of the machine's own list, for engine/window
};

std::span<const KeyName> AllKeys();
int KeyNumber(std::string_view name); // 0, as "None": there is no such key
std::string_view NameOfKey(int key);  // empty: there is no such key
