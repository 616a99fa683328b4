// One of the players: their pads, their maps, and what each action is just now.
#pragma once
#include "engine/base/ref.h"
#include "engine/input/maps.h"
#include "engine/input/parts.h"
#include <functional>
#include <tuple>

class Input;

// One binding of a player.
struct BoundPart {
    int part;    // within its device
    int half;    // 1 or -1: only that half of the way; 0: all of it
    int action;  // its number
    float value; // what all of it means
    Name name;   // by which the player finds it
};

struct PlayerMap {
    DeviceKind kind;
    Name device; // of a made one
    Name category, layout;
    bool on, spare;
    List<BoundPart> parts;
};

// A device whose parts the game moves itself: what is touched on the screen, how the device is tilted.
struct MadeDevice {
    Name name;
    std::vector<Name> parts;
    int at; // where they begin
};

class InputPlayer : public Thing {
public:
    const int id; // 0 to 3; Input::System belongs to nobody

    InputPlayer(Input& input, int id) : id(id), input(input) {}
    Input& Whole() const { return input; }

    // Each press is seen once by what runs in frames, and once by what runs in physics steps: in the next
    // step.
    bool Held(const Action& action) const;
    bool Pressed(const Action& action) const;
    bool LongPressed(const Action& action) const; // once, when it has been held for long enough
    float Axis(const Action& action) const;       // -1 to 1
    bool ByKey(const Action& action) const;       // keys moved it last, not something that can go half way

    // What is held while a map is switched on, or while its bindings change, counts as held and not as
    // pressed.
    void SwitchMaps(bool on);
    void SwitchMaps(DeviceKind kind, bool on);
    void SwitchMaps(Name category, Name layout, bool on);
    const List<PlayerMap>& Maps() const { return maps; }
    void Rebind(std::size_t map, std::size_t binding, int part);

    const std::vector<int>& Pads() const { return pads; } // their ids, the first one that came first
    std::function<void(int pad)> padAdded;

    const std::vector<MadeDevice>& MadeDevices() const { return made; }
    // Answers whether there is such a device with such a part. A tap counts even when it is over at once.
    bool Move(Name device, Name part, float value);

    void Shake(int motor, float level, float seconds); // 0: the heavy left one, 1: the light right one
    void StopShaking();

private:
    friend class Input;
    struct State {
        float value = 0;
        float keyed = 0; // where the keys have brought it
        double time = 0; // held for so long; counted from 0, so that a repeat has the same roundings
        bool held = false, pressed = false, longPressed = false, byKey = false;
        bool pressedForStep = false, longPressedForStep = false; // until a physics step has seen it
        bool mayBeLong = false;                // it was pressed, and has not been a long press yet
        std::tuple<float, bool, bool> written; // into a recording: value, held, by key
    };
    struct Pull { // of all parts on an action
        float up = 0, down = 0, keyUp = 0, keyDown = 0;
        bool fresh = false;
    };
    struct Wire { // from a part to an action
        int part, half, action;
        float value;
        bool key;
    };
    struct Motor {
        float level = 0;
        double until = 0;
        std::uint64_t frame = 0; // in which it was told to
    };
    const State& Find(const Action& action) const;
    void Add(const InputMap& map);
    int PartOfMade(Name device, std::string_view part);
    bool TakenFromSpare(int key) const;
    void Connect();
    void Update();
    void Settle(State& state, const ActionNote& note, bool held, bool fresh);
    void SendShakes();

    Input& input;
    List<PlayerMap> maps;
    std::vector<int> pads;
    std::vector<MadeDevice> made;
    std::vector<State> states; // by the number of the action
    std::vector<Wire> wires;
    std::vector<Pull> pulls;
    bool changed = true; // the wires are no longer right
    Motor motors[2];
    bool shaking = false;
};
