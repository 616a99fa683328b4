// The name of an action: what the game asks for, whatever key, pad or finger it comes from.
#pragma once
#include "engine/base/name.h"

// Made from a text wherever one is expected. Who asks in every frame keeps one: that saves the look-up.
struct Action {
    Name name;
    Action() = default;
    Action(Name name) : name(name) {}
    Action(std::string_view text) : name(text) {}
    Action(const std::string& text) : name(text) {}
    Action(const char* text) : name(text) {}
    bool operator==(const Action&) const = default;
};

inline bool Read(std::string_view text, Action& value) {
    value = Action(text);
    return true;
}
constexpr const char* WhatIs(const Action*) {
    return "an action";
}
