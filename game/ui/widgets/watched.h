// A query that is asked in every frame and mostly answers the same. It remembers what it read, so that who
// compares or shows it has work only when the answer is another one.
#pragma once
#include "game/core/data/context.h"

class WatchedQuery {
public:
    enum class As { Text, Number };

    // What reads as a number is that number; anything else is a query: "WorldEvent.Tier", "Retries".
    WatchedQuery(std::string_view written, As as);

    bool Read();                                     // answers whether it is another value than the last time
    bool Missing() const { return missing; }         // nobody answered, or nothing
    const std::string& Text() const { return text; } // what was read; "NULL" when missing
    float Number() const { return number; }          // 0 for what is none

private:
    bool AsksTweaks() const;
    bool ReadTweak(Tweak& from);
    bool ReadAnswer(Value now);

    ContextQuery query;
    As as;
    bool plain, fresh = true, missing = false;
    Tweak* tweak = nullptr;        // that it names
    std::uint64_t tweaksKnown = 0; // when that one was looked up
    Value seen;
    std::string text;
    float number = 0;
};

// What is wrong with a query, for the content check: without a box it must name a tweak. Nothing when it is
// right, or when only the running game can tell.
std::string QueryComplaint(std::string_view written);
std::string TweakComplaint(std::string_view name);
