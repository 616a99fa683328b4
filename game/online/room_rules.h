// What a race online is like. Every player in the room may change it, and all race by the same.
//
// A rule travels as a call with its value. While a race is on, what others change waits for the next one.
#pragma once
#include "engine/net/online_room.h"
#include <array>
#include <optional>

class Tweak;

class RoomRules {
public:
    enum Rule { InfiniteCatchup, LeaderBoost, CatchupBoost, RubberRange, RubberStrength, Count };

    RoomRules();
    ~RoomRules(); // races offline are as they were
    RoomRules(const RoomRules&) = delete;
    RoomRules& operator=(const RoomRules&) = delete;

    void Reset(); // to what a new room begins with
    float Get(Rule rule) const { return values[rule]; }
    std::string Text(Rule rule) const;     // as players type it
    std::string Sentence(Rule rule) const; // tells what it does now
    // Every player hears the value that counts, whatever was asked for.
    static void Ask(OnlineRoom& room, Rule rule, float value);
    void TellAll(OnlineRoom& room) const;
    std::optional<Rule> Hear(const std::string& call, const std::string& value); // answers what has changed
    void Apply() const;                                                          // to the race that comes

private:
    std::array<float, Count> values{};
    std::vector<std::pair<Tweak*, std::string>> before; // what all races had before players changed it here
};
