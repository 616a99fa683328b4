// A joystick that SDL's list of pads does not have. What its parts do is guessed from how its axes rest: a stick
// in the middle, a pedal at one end.
#pragma once
#include <vector>

struct _SDL_Joystick;

class PlainJoystick {
public:
    enum Kind { None, Pad, Wheel, Pedals }; // none: SDL knows it; pedals: with a plug of their own
    Kind kind = None;

    PlainJoystick() = default;
    explicit PlainJoystick(int index); // as it is plugged in there; tells SDL

    // Many a device says nothing of its axes until one of its parts is moved, and then tells of all at once.
    // Answers whether they rest elsewhere than it seemed, so that it has to be looked at again.
    bool Misread(_SDL_Joystick* stick);
    // Friends buy the same ones: this one has been moved, and tells what that one is before anybody touches it.
    bool TellsOf(int index, _SDL_Joystick* own) const;

private:
    std::vector<int> axes; // where they were when it was plugged in
    bool heard = false;
};
