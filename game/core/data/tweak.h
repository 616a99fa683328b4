// A tweak is one named value of the game: a setting, the money of a career, the state of the race, a text on
// the screen. Each can be read and written as a text, a number, a colour or an object; its kind decides what
// that means. All that the game has are in game/tweaks; they live as long as the program.
#pragma once
#include "engine/scene/info.h"
#include "game/core/data/value.h"

class Tweak {
public:
    enum class SaveType { None, Global, Career, CareerConfig }; // with whose save it is kept

    SaveType saveType;
    bool delimit; // a whole number is shown as 1,234,567

    constexpr explicit Tweak(SaveType saved = SaveType::None, bool delimited = false)
        : saveType(saved), delimit(delimited) {}
    constexpr virtual ~Tweak() = default;
    Tweak(const Tweak&) = delete;
    Tweak& operator=(const Tweak&) = delete;
    Tweak& MakeDelimited() {
        delimit = true;
        return *this;
    }

    virtual const std::string& AsString(); // as it is shown; made anew only when the value has changed
    virtual std::string AsSaveString() { return AsString(); }
    virtual float AsFloat() { return 0; }
    virtual int AsInt() { return 0; }
    virtual Colour AsColor() { return {}; }
    virtual Value AsObject() { return 0; }
    const std::string& ToString() { return AsString(); }

    // What a kind cannot take over changes nothing.
    virtual Tweak& Set(std::string_view) { return *this; }
    virtual Tweak& Set(float) { return *this; }
    virtual Tweak& Set(int) { return *this; }
    virtual Tweak& Set(const Colour&) { return *this; }
    virtual Tweak& Set(const Value&) { return *this; }
    Tweak& Set(const char* text) { return Set(std::string_view(text)); }
    Tweak& Set(const std::string& text) { return Set(std::string_view(text)); }

    virtual int Compare(Tweak& other);                // below 0, 0 or above 0
    virtual std::string Export(std::string_view key); // its line of the default text
    virtual char TypeChar() const { return 'X'; }     // in saves; 'X' is not saved
    virtual void Clear() = 0;                         // as at the start of the program

protected:
    std::string cachedString;
};

class StringTweak : public Tweak {
public:
    std::string value;

    using Tweak::Set;
    using Tweak::Tweak;
    const std::string& AsString() override { return value; }
    float AsFloat() override;
    int AsInt() override;
    Colour AsColor() override;
    Value AsObject() override { return value; }
    Tweak& Set(std::string_view text) override;
    Tweak& Set(float number) override;
    Tweak& Set(int number) override;
    Tweak& Set(const Colour& colour) override;
    int Compare(Tweak& other) override;
    std::string Export(std::string_view key) override;
    char TypeChar() const override { return 'S'; }
    void Clear() override { value.clear(); }
};

class IntTweak : public Tweak {
public:
    int value = 0;

    using Tweak::Set;
    using Tweak::Tweak;
    const std::string& AsString() override;
    std::string AsSaveString() override;
    float AsFloat() override { return static_cast<float>(value); }
    int AsInt() override { return value; }
    Value AsObject() override { return value; }
    Tweak& Set(std::string_view text) override;
    Tweak& Set(float number) override;
    Tweak& Set(int number) override;
    Tweak& Set(const Colour& colour) override;
    Tweak& Set(const Value& object) override;
    std::string Export(std::string_view key) override;
    char TypeChar() const override { return 'I'; }
    void Clear() override { value = 0; }

private:
    int cachedValue = 0; // that `cachedString` was made for
};

class FloatTweak : public Tweak {
public:
    float value = 0;

    using Tweak::Set;
    using Tweak::Tweak;
    const std::string& AsString() override;
    std::string AsSaveString() override;
    float AsFloat() override { return value; }
    int AsInt() override;
    Value AsObject() override { return value; }
    Tweak& Set(std::string_view text) override;
    Tweak& Set(float number) override;
    Tweak& Set(int number) override;
    Tweak& Set(const Colour& colour) override;
    Tweak& Set(const Value& object) override;
    std::string Export(std::string_view key) override;
    char TypeChar() const override { return 'F'; }
    void Clear() override { value = 0; }

private:
    float cachedValue = 0;
};

class ColorTweak : public Tweak {
public:
    Colour value{0, 0, 0, 0};

    using Tweak::Set;
    using Tweak::Tweak;
    const std::string& AsString() override;
    std::string AsSaveString() override; // #RRGGBBAA, which can be read again
    Colour AsColor() override { return value; }
    Value AsObject() override { return value; }
    Tweak& Set(std::string_view text) override;
    Tweak& Set(float number) override;
    Tweak& Set(int number) override;
    Tweak& Set(const Colour& colour) override;
    std::string Export(std::string_view key) override;
    char TypeChar() const override { return 'C'; }
    void Clear() override { value = {0, 0, 0, 0}; }
};

// Kinds that are never saved.
class RuntimeOnlyTweak : public Tweak {
public:
    using Tweak::Set;
    using Tweak::Tweak;
    const std::string& AsString() override;
    float AsFloat() override { return AsObject().ToFloat(); }
    int AsInt() override { return AsObject().ToInt(); }
    int Compare(Tweak&) override { return -1; }
};

class ObjectTweak : public RuntimeOnlyTweak {
public:
    Value value;

    using RuntimeOnlyTweak::RuntimeOnlyTweak;
    using Tweak::Set;
    Value AsObject() override { return value; }
    Tweak& Set(std::string_view text) override { return Set(Value(text)); }
    Tweak& Set(float number) override { return Set(Value(number)); }
    Tweak& Set(int number) override { return Set(Value(number)); }
    Tweak& Set(const Colour& colour) override { return Set(Value(colour)); }
    Tweak& Set(const Value& object) override;
    void Clear() override { value = {}; }
};

// Makes `into` the component that a value holds, when it is of the type, or none for nothing.
void TakeComponent(const Value& object, AnyRef& into, const TypeInfo& type);

// Holds a component of one type.
template <class T> class ClassTweak : public RuntimeOnlyTweak {
public:
    Ref<T> value;

    using RuntimeOnlyTweak::RuntimeOnlyTweak;
    using Tweak::Set;
    Value AsObject() override { return static_cast<const AnyRef&>(value); }
    Tweak& Set(const Value& object) override {
        TakeComponent(object, value, typeOf<T>);
        return *this;
    }
    void Clear() override { value = {}; }
};

std::string ColourText(const Colour& colour); // RGBA(1.000, 0.000, 0.000, 1.000)
