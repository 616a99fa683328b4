// What a provider says to each key, as a table. `Says<&TeamData::wins>` answers with a field or with what a
// function returns.
#pragma once
#include "game/core/data/value.h"
#include <functional>
#include <string_view>
#include <unordered_map>

template <class T> using Answers = std::unordered_map<std::string_view, Value (*)(T&)>;

template <auto Member>
inline constexpr auto Says = [](auto& self) -> Value { return std::invoke(Member, self); };
