// One line that is true or false: the name of a condition, or a comparison.
//
//     "UseKPH=1"   "WorldEvent.Tier>=3"   "Language<oneof>JP,EN_JP"   "Points>=<10,20"
//
// On both sides stand queries, numbers or plain texts. < > <= >= and >=< compare numbers, the others texts.
#pragma once
#include "game/ui/widgets/hard.h"
#include "game/ui/widgets/watched.h"
#include <optional>

class RuleLine {
public:
    RuleLine() = default;
    // With the words that a Subtext above `on` gives to texts that have a '?'.
    RuleLine(const Component& on, std::string_view line);

    bool Bound() const { return check || compare; } // false: the line says nothing
    bool Test();                                    // throws when a text is asked for and nobody answers

    // What is wrong with a line, for the content check; nothing when it is right.
    static std::string Complaint(std::string_view line);

private:
    struct Operator;
    static const Operator Operators[];
    static const Operator* FindOperator(std::string_view line);

    Hard::BoolDelegate check = nullptr;
    const Operator* compare = nullptr;
    std::optional<WatchedQuery> key;
    std::vector<WatchedQuery> values;
    std::optional<bool> answer; // stands as long as nothing that was read changes
};
