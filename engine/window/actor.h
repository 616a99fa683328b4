// Somebody who acts on keyboard, mouse and pads without hands: what he does comes in through the same door as
// a player's, and counts from the next reading on.
#pragma once
#include "engine/base/values.h"
#include "engine/window/devices.h"
#include <memory>
#include <string_view>
#include <vector>

class Actor {
public:
    ~Actor();
    void Key(std::string_view name, bool down);     // as AllKeys has it; a letter is typed as well
    void Point(Vec2 pixel);                         // from the upper left
    void Button(bool down);                         // the mouse's left one
    void Wheel(float notches);                      // below 0: on towards a list's end
    void Finger(int finger, Vec2 share, bool down); // in shares of the picture from the upper left

    // Pads are numbered from 0 in the order in which they came.
    void AddPad(const char* name = "Pad", int product = 0); // one of a kind; 0: by its number
    void AddWheel(); // a steering wheel, numbered with the pads: its pedals are their triggers
    void RemovePad(std::size_t pad);
    bool HasPad(std::size_t pad) const { return pad < pads.size() && pads[pad]->stick; }
    Vec2 Shaken(std::size_t pad) const { return pads.at(pad)->shaken; } // its left and right motor, 0 to 1
    void Pad(std::size_t pad, PadPart part,
             float value); // a button 0 or 1, a stick -1 to 1, a trigger 0 to 1

private:
    struct VirtualPad {
        struct _SDL_Joystick* stick = nullptr; // null: pulled out
        Vec2 shaken;
        bool wheel = false;
    };
    std::size_t FreePlace();
    void PlugIn(std::size_t place, const struct SDL_VirtualJoystickDesc& about);
    static void TurnWheel(struct _SDL_Joystick* stick, PadPart part, float value);
    Vec2 at;
    std::vector<std::unique_ptr<VirtualPad>> pads;
};
