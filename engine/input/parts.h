// Everything that can be held or moved, on all devices together, as one row of numbers: as it is now, and as
// it was at the last reading. A binding is a place in it.
#pragma once
#include "engine/window/devices.h"
#include <string_view>
#include <vector>

enum class DeviceKind { Keyboard, Mouse, Pad, Made }; // made: the game moves its parts itself
DeviceKind KindOf(std::string_view device);           // "Keyboard"; an unknown word is a made one

// What a binding names: "LeftTrigger", or one half of a way, "LeftX+".
struct PartName {
    std::string_view part;
    int half = 0; // 1 or -1; 0: all of it
    explicit PartName(std::string_view text);
};

class Parts {
public:
    static constexpr int MouseAt = KeyCount, MousePartCount = 6, None = -1;
    static constexpr float Half = 0.5f; // from here on a part counts as held

    // The place of a part within its kind of device; None: there is no such part.
    static int Number(DeviceKind kind, std::string_view part);
    static std::string_view Name(DeviceKind kind, int number); // the other way round; not for made ones
    static bool Names(std::string_view device,
                      std::string_view text) { // whether there is what a binding names
        return KindOf(device) == DeviceKind::Made || Number(KindOf(device), PartName(text).part) != None;
    }

    Parts() : now(MouseAt + MousePartCount), before(now.size()) {}
    int Add(int count); // places for a device; answers the first
    void Begin() { before = now; }
    void Take(const DeviceState& state); // keyboard and mouse
    void Take(const Pad& pad, int at);
    void Set(int part, float value) { now[static_cast<std::size_t>(part)] = value; }
    void Clear(int from, int count);

    float Now(int part) const { return now[static_cast<std::size_t>(part)]; }
    float Before(int part) const { return before[static_cast<std::size_t>(part)]; }
    bool WentDown(int part) const { return Now(part) >= Half && Before(part) < Half; }
    bool WentUp(int part) const { return Now(part) < Half && Before(part) >= Half; }

private:
    std::vector<float> now, before;
};
