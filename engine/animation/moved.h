// What animations move: fields of objects and components, found by a text once and written often.
//
//     Rect.shift            of the own object
//     Face/Image.tint       of an object below it
//     Object.scale          its place, turn and scale; Object.active switches it on and off
//     Image.active          switches a component
//     Body/Shape._Wear      a value of the first material of a shape, which becomes its own
#pragma once
#include "engine/stage/shape.h"
#include <array>

using MovedValue = std::array<float, 4>; // room for every kind of value that has a middle between two

class Moved {
public:
    Moved() = default;
    Moved(Object& from, std::string_view what); // throws a Fault for what is not there

    bool Mixes() const { return kind && kind->mix; } // else it jumps, from text to text
    MovedValue Get() const;
    void Set(const MovedValue& value) const;
    void Mix(MovedValue& value, const MovedValue& other, float share) const;
    bool Read(std::string_view text, MovedValue& value) const; // for what mixes
    const char* Wants() const { return kind ? kind->what : "yes or no"; }

    std::string Text() const;
    bool SetText(std::string_view text) const; // answers whether it is such a value; for what jumps
    bool There() const { return static_cast<bool>(owner); }

private:
    AnyRef owner;           // of the field: it may go before the animation does
    Material* Worn() const; // of a shape, when it is that which is moved
    const Kind* kind = nullptr;
    Name value; // in the material
    void* place = nullptr;
    bool object = false; // without a kind: switches an object, else a component
};

// A component or its base by name, on an object: "Button", "Graphic".
Component* FindPart(const Object& object, std::string_view type);
