#include "game/core/data/tweak.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "engine/scene/component.h"

std::string ColourText(const Colour& colour) {
    return "RGBA(" + FixedText(colour.red, 3) + ", " + FixedText(colour.green, 3) + ", " +
           FixedText(colour.blue, 3) + ", " + FixedText(colour.alpha, 3) + ")";
}

namespace {
Colour ReadColour(std::string_view text) {
    return ReadHtmlColour(text).value_or(Colour{0, 0, 0, 0});
}

// A text that is no number leaves the value as it was.
template <class Number> void Take(Number& value, std::string_view text, std::optional<Number> number) {
    if (number)
        value = *number;
    else
        Log(Level::Warning, "'" + std::string(text) + "' is no number for a tweak");
}

std::string Line(std::string_view kind, std::string_view key, std::string_view value) {
    return std::string(kind) + ":(" + std::string(key) + "|" + std::string(value) + ")";
}
} // namespace

// ---- what kinds have in common ----

const std::string& Tweak::AsString() {
    return cachedString;
}

int Tweak::Compare(Tweak& other) {
    const float own = AsFloat(), their = other.AsFloat();
    return own > their ? 1 : own < their ? -1 : 0;
}

std::string Tweak::Export(std::string_view key) {
    return "UNDEFINED EXPORT FOR " + std::string(key);
}

// ---- texts ----

float StringTweak::AsFloat() {
    return ParseGrouped(value).value_or(0);
}

int StringTweak::AsInt() {
    return ParseInt(value).value_or(0);
}

Colour StringTweak::AsColor() {
    return ReadColour(value);
}

Tweak& StringTweak::Set(std::string_view text) {
    value = text;
    return *this;
}

Tweak& StringTweak::Set(float number) {
    value = NumberText(number);
    return *this;
}

Tweak& StringTweak::Set(int number) {
    value = NumberText(number);
    return *this;
}

Tweak& StringTweak::Set(const Colour& colour) {
    value = ColourText(colour);
    return *this;
}

int StringTweak::Compare(Tweak& other) {
    return CompareTexts(value, other.AsString());
}

std::string StringTweak::Export(std::string_view key) {
    return Line("String", key, value);
}

// ---- whole numbers ----

const std::string& IntTweak::AsString() {
    if (cachedString.empty() || cachedValue != value) {
        cachedValue = value;
        cachedString = delimit ? Grouped(value) : NumberText(value);
    }
    return cachedString;
}

std::string IntTweak::AsSaveString() {
    return NumberText(value);
}

Tweak& IntTweak::Set(std::string_view text) {
    Take(value, text, ParseInt(text));
    return *this;
}

Tweak& IntTweak::Set(float number) {
    value = Truncated(number);
    return *this;
}

Tweak& IntTweak::Set(int number) {
    value = number;
    return *this;
}

Tweak& IntTweak::Set(const Colour&) {
    Log(Level::Error, "Trying to set an int tweak to a colour.");
    return *this;
}

Tweak& IntTweak::Set(const Value& object) {
    value = object.ToInt();
    return *this;
}

std::string IntTweak::Export(std::string_view key) {
    return Line(delimit ? "Delimited" : "Int", key, NumberText(value));
}

// ---- numbers ----

const std::string& FloatTweak::AsString() {
    if (cachedString.empty() || cachedValue != value) {
        cachedValue = value;
        cachedString = NumberText(value);
    }
    return cachedString;
}

std::string FloatTweak::AsSaveString() {
    return NumberText(value);
}

int FloatTweak::AsInt() {
    return Truncated(value);
}

Tweak& FloatTweak::Set(std::string_view text) {
    Take(value, text, ParseGrouped(text));
    return *this;
}

Tweak& FloatTweak::Set(float number) {
    value = number;
    return *this;
}

Tweak& FloatTweak::Set(int number) {
    value = static_cast<float>(number);
    return *this;
}

Tweak& FloatTweak::Set(const Colour&) {
    Log(Level::Error, "Trying to set a float tweak to a colour.");
    return *this;
}

Tweak& FloatTweak::Set(const Value& object) {
    value = object.ToFloat();
    return *this;
}

std::string FloatTweak::Export(std::string_view key) {
    return Line("Float", key, NumberText(value));
}

// ---- colours ----

const std::string& ColorTweak::AsString() {
    return cachedString = ColourText(value);
}

std::string ColorTweak::AsSaveString() {
    return HtmlColour(value);
}

Tweak& ColorTweak::Set(std::string_view text) {
    value = ReadColour(text);
    return *this;
}

Tweak& ColorTweak::Set(float) {
    Log(Level::Error, "Trying to set a colour tweak to a float.");
    return *this;
}

Tweak& ColorTweak::Set(int) {
    Log(Level::Error, "Trying to set a colour tweak to an int.");
    return *this;
}

Tweak& ColorTweak::Set(const Colour& colour) {
    value = colour;
    return *this;
}

std::string ColorTweak::Export(std::string_view key) {
    return Line("Col", key, ColourText(value));
}

// ---- objects ----

const std::string& RuntimeOnlyTweak::AsString() {
    return cachedString = AsObject().Text();
}

Tweak& ObjectTweak::Set(const Value& object) {
    if (object.AsTweak() != this) // else reading it would never end
        value = object;
    return *this;
}

void TakeComponent(const Value& object, AnyRef& into, const TypeInfo& type) {
    const auto* component = dynamic_cast<const Component*>(object.Object());
    if (!object || (component && component->Info().Is(type)))
        into = object.Object();
    else
        Log(Level::Warning, "Only a " + std::string(type.name) + " fits into this tweak");
}
