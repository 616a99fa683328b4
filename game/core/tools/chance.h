// Choices by chance. Seeded shuffles are the engine's: they leave the game's own chance alone.
#pragma once
#include "engine/base/shuffle.h"
#include <cstdint>

namespace MyExtensions {
using ::Shuffle;
using ::ShuffledRange;

// An empty value for an empty list.
template <class L> typename L::value_type AtRandom(Random& random, const L& list) {
    if (list.empty())
        return {};
    return list[static_cast<std::size_t>(random.Whole(0, static_cast<int>(list.size())))];
}

// Other numbers in every run of the game.
int TrueRandomInt();       // from the time since the start
int EditorRandomInt();     // from the date and time
std::int64_t ThisMinute(); // of local time, counted from the beginning of the year 1

} // namespace MyExtensions
