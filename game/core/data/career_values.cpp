#include "game/core/data/career_values.h"
#include "game/core/data/tweaks.h"

namespace {
std::string Key(std::string_view tag) {
    return CareerValues::id + std::string(tag);
}

bool Missing(std::string_view tag) {
    return CareerValues::blank || !PlayerFile::HasKey(Key(tag));
}

template <class T> std::string Joined(const List<T>& values, char separator) {
    std::string text;
    for (const T& value : values)
        text += (text.empty() ? "" : std::string(1, separator)) + NumberText(value);
    return text;
}
} // namespace

void CareerValues::SaveString(std::string_view tag, std::string_view value) {
    PlayerFile::SetString(Key(tag), value);
}

void CareerValues::SaveInt(std::string_view tag, int value) {
    PlayerFile::SetInt(Key(tag), value);
}

void CareerValues::SaveFloat(std::string_view tag, float value) {
    PlayerFile::SetFloat(Key(tag), value);
}

std::string CareerValues::LoadString(std::string_view tag, std::string_view otherwise) {
    return Missing(tag) ? std::string(otherwise) : PlayerFile::GetString(Key(tag));
}

int CareerValues::LoadInt(std::string_view tag, int otherwise) {
    return Missing(tag) ? otherwise : PlayerFile::GetInt(Key(tag));
}

float CareerValues::LoadFloat(std::string_view tag, float otherwise) {
    return Missing(tag) ? otherwise : PlayerFile::GetFloat(Key(tag));
}

void CareerValues::KeepDamaged(std::string_view tag, std::string_view value) {
    PlayerFile::KeepDamaged(Key(tag), value);
}

// ---- tweaks ----

void CareerValues::SaveStringTweak(std::string_view name) {
    SaveString(name, Tweaks::AsString(name));
}

void CareerValues::SaveIntTweak(std::string_view name) {
    SaveInt(name, Tweaks::AsInt(name));
}

void CareerValues::SaveFloatTweak(std::string_view name) {
    SaveFloat(name, Tweaks::AsFloat(name));
}

void CareerValues::LoadStringTweak(std::string_view name, std::string_view otherwise) {
    Tweaks::SetString(name, LoadString(name, otherwise));
}

void CareerValues::LoadIntTweak(std::string_view name, int otherwise) {
    Tweaks::SetInt(name, LoadInt(name, otherwise));
}

void CareerValues::LoadFloatTweak(std::string_view name, float otherwise) {
    Tweaks::SetFloat(name, LoadFloat(name, otherwise));
}

// ---- lists ----

void CareerValues::SaveIntArray(std::string_view tag, const List<int>& values) {
    SaveString(tag, Joined(values, ','));
}

List<int> CareerValues::LoadIntArray(std::string_view tag, const List<int>& otherwise) {
    const std::string text = LoadString(tag);
    if (text.empty())
        return otherwise;
    List<int> values;
    for (const std::string_view field : Fields(text, ','))
        values.push_back(ParseInt(field).value_or(0));
    return values;
}

void CareerValues::SaveFloatArray(std::string_view tag, const List<float>& values) {
    SaveString(tag, Joined(values, '|'));
}

List<float> CareerValues::LoadFloatArray(std::string_view tag, const List<float>& otherwise) {
    const std::string text = LoadString(tag);
    if (text.find('|') == text.npos)
        return otherwise;
    List<float> values;
    for (const std::string_view field : Fields(text))
        if (const auto number = MyExtensions::CultureSafeParse<float>(field)) {
            values.push_back(*number);
        } else { // half a list would be a wrong one
            KeepDamaged(tag, text);
            return otherwise;
        }
    return values;
}
