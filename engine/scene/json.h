// Records as JSON: an object with the fields in the order in which the type lists them. Numbers, flags,
// texts, lists and records become what JSON has for them, other values their text; handles are left out.
#pragma once
#include "engine/scene/type.h"

std::string ToJson(const Kind& kind, const void* value);
bool FromJson(std::string_view text, const Kind& kind, void* value);

std::string ToJson(const Component& component); // all its fields, for the log and the console

template <class T>
    requires(!std::is_base_of_v<Component, T>)
std::string ToJson(const T& value) {
    DescribeRecords<T>();
    return ToJson(kindOf<T>, &value);
}

// What the text does not name, or names with a value of another kind, stays as it is; what the type does not
// have is passed over. Answers whether the text was JSON of the right form; when it was not, nothing has
// changed.
template <class T> bool FromJson(std::string_view text, T& value) {
    DescribeRecords<T>();
    return FromJson(text, kindOf<T>, &value);
}
