// What the actions are bound to, as content says it. A player gets a copy of each map, and may change it.
#pragma once
#include "engine/input/action.h"
#include "engine/scene/object.h"

struct ActionNote {
    Action name;
    std::string what;      // for players to read: "Steer". Empty: it needs no telling
    float longPress = 0.5; // seconds until it counts as one
    float rise = 0;        // how much of the way a key goes in a second; 0: all at once

    static void Describe(Type<ActionNote>& type);
};

struct Binding {
    std::string
        on; // a part of the device: "LeftArrow", "RightTrigger"; one half of its way: "LeftX+", "LeftX-"
    Action action;
    float value = 1;       // what all of it means
    std::string name = {}; // by which the player finds it: "Steer Left"

    static void Describe(Type<Binding>& type);
};

class InputActions : public Component {
public:
    List<ActionNote> action;
    static void Describe(Type<InputActions>& type);
};

class InputMap : public Component {
public:
    std::string device =
        "Pad"; // or "Keyboard", "Mouse"; any other word is a device that the game moves itself
    List<int> players{0, 1, 2, 3};
    std::string category = "Default", layout = "Default"; // maps are switched by these words
    bool active = true;                                   // at the start
    bool spare = false; // a keyboard's: its keys count as long as the player has bound them to nothing else
    List<Binding> bind;
    static void Describe(Type<InputMap>& type);
};

void AddInputTypes(Types& types);
