// What is plugged in and what the player holds down, as the machine reports it. engine/input says what it
// means.
#pragma once
#include "engine/base/values.h"
#include "engine/window/joystick.h"
#include "engine/window/keys.h"
#include <array>
#include <bitset>
#include <map>
#include <string>
#include <vector>

// The parts of a game pad, named by their place on the most common one. Buttons first, then what has a way.
enum PadPart {
    PadA,
    PadB,
    PadX,
    PadY,
    PadBack,
    PadGuide,
    PadStart,
    PadLeftStick,
    PadRightStick,
    PadLeftShoulder,
    PadRightShoulder,
    PadUp,
    PadDown,
    PadLeft,
    PadRight,
    PadMore,
    PadPaddle1,
    PadPaddle2,
    PadPaddle3,
    PadPaddle4,
    PadTouch,
    PadButtonCount,
    PadLeftX = PadButtonCount,
    PadLeftY,
    PadRightX,
    PadRightY,
    PadLeftTrigger,
    PadRightTrigger,
    PadPartCount
};

struct Pad {
    int id = 0;                              // its own as long as the game runs, also when it comes back
    std::string name;                        // for players to read
    std::string hardware;                    // maker and product: 32 digits in groups of 8-4-4-4-12
    std::array<float, PadPartCount> parts{}; // buttons 0 or 1; sticks -1 to 1, y up; triggers 0 to 1
    bool wheel = false;                      // for steering: nobody can point with it
};

struct Finger {
    int id = 0;                         // -1: the mouse with its left button down
    Vec2 at;                            // pixels from the lower left
    bool fresh = true, leaving = false; // since the last reading
};

struct DeviceState {
    std::bitset<KeyCount> keys; // held, or at least touched since the last reading
    std::bitset<3> buttons;     // of the mouse: left, middle, right
    Vec2 mouse, mouseWay;       // pixels from the lower left; the way since the last reading
    float wheel = 0;            // notches since then
    std::vector<Finger> fingers;
    std::vector<Pad> pads; // in the order in which they came
    Vec3 pull;   // where down is, on a device that can feel it; x right, y up the screen, z out of it
    Vec2 screen; // pixels
    float dotsPerInch = 0; // 0: unknown
    bool hasKeyboard = true;
};

class Devices {
public:
    Devices(); // also without a window
    ~Devices();
    Devices(const Devices&) = delete;
    Devices& operator=(const Devices&) = delete;

    const DeviceState& Now() const { return state; }
    const DeviceState& Poll(); // for a program without a window: reads what is new by itself

    // For the window, which gets the news: once before them, then with each. A screen may count in larger
    // points than it has pixels.
    void BeginReading(Vec2 pixels, Vec2 points);
    void Read(const union SDL_Event& event);

    void Shake(int pad, float left, float right, float seconds); // each motor 0 to 1

private:
    struct Handle { // of SDL's
        struct _SDL_GameController* pad = nullptr;
        int id = 0;
        PlainJoystick plain;
        bool misread = false; // what SDL still says in this reading is not true
    };
    struct Known { // a pad that was here before
        int id;
        std::string hardware, serial;
        bool here;
    };
    void Open(int index);
    void Close(int instance);
    void Hear(int instance);
    Pad* PadOf(int instance);
    void Press(int instance, int part, bool down); // instance -1: the keyboard, -2: the mouse
    void Set(int instance, int part, bool down);
    void ReadMouse(const union SDL_Event& event);
    void Touch(int finger, Vec2 at, bool down);
    Vec2 Pixel(int x, int y) const;

    DeviceState state;
    Vec2 points{1};
    std::map<int, Handle> handles; // by SDL's number of this plugging in
    std::vector<Known> known;
    std::map<int, int> keysHeld; // by place on the keyboard: the layout may change while one is down
    std::vector<std::pair<int, int>> begun,
        ended; // since the last reading; a short tap counts for one reading
    struct _SDL_Sensor* tilt = nullptr;
};
