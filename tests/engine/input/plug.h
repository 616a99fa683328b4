// A game pad of its own, to be plugged in and pulled out.
#pragma once
#include "engine/window/actor.h"

class Plug {
public:
    Plug(const char* name, int product) : name(name), product(product) { PlugIn(); }
    void PlugIn() { actor.AddPad(name, product); }
    void Pull() { actor.RemovePad(0); }
    bool Here() const { return actor.HasPad(0); }
    void Set(PadPart part, float value) { actor.Pad(0, part, value); }
    Vec2 Shaken() const { return actor.Shaken(0); }

private:
    const char* name;
    int product;
    Actor actor;
};
