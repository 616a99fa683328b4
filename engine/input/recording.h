// What players did, frame by frame: their actions, not their keys, so that it plays the same whatever is
// bound now.
//
//     0 lasts 0.02
//     0 player 0 Accelerate 1
//     40 player 0 Steer 0.12 key
//     150 player 0 Boost 1 press
//     180 player 0 Boost 0
//     600 end
#pragma once
#include "engine/input/action.h"
#include <cstdint>
#include <string>
#include <vector>

struct Recording {
    enum class Hold : std::uint8_t { No, Held, Pressed }; // Pressed: begins in this frame

    struct Change {          // of an action; it stays like that until the next one
        std::uint64_t frame; // from the start of the recording
        int player;
        Action action;
        float value;
        Hold hold;
        bool key = false; // which turns the wheel more slowly than a stick
        bool operator==(const Change&) const = default;
    };
    struct Length {
        std::uint64_t frame; // from here on frames are as long
        double seconds;      // real ones
        bool operator==(const Length&) const = default;
    };
    std::vector<Change> changes;
    std::vector<Length> lengths;
    std::uint64_t frames = 0;

    double LengthOf(std::uint64_t frame) const; // for World::Frame: the same frames make the same race
    std::string Text() const;
    static Recording Read(std::string_view text); // throws a Fault that names the line
    bool operator==(const Recording&) const = default;
};
