// Shuffles. Those that a seed decides have a generator of their own and leave the game's alone.
#pragma once
#include "engine/base/random.h"
#include <numeric>
#include <utility>
#include <vector>

// Exchanges two random places as often as `swaps` says; the two may be one.
template <class List> void Shuffle(List& list, Random& random, int swaps) {
    const int count = static_cast<int>(std::size(list));
    for (int i = 0; i < swaps && count > 0; ++i) {
        const auto one = static_cast<std::size_t>(random.Whole(0, count)),
                   other = static_cast<std::size_t>(random.Whole(0, count));
        std::swap(list[one], list[other]);
    }
}
template <class List> void Shuffle(List& list, int seed, int swaps) {
    Random random(static_cast<std::uint32_t>(seed));
    Shuffle(list, random, swaps);
}

// An endless row of numbers below `range`: first in order, then each block of `range` in an order of its own.
inline int ShuffledRange(int index, int range) {
    if (index < range || range <= 0)
        return index;
    std::vector<int> numbers(static_cast<std::size_t>(range));
    std::iota(numbers.begin(), numbers.end(), 0);
    Shuffle(numbers, index / range * 573 + 5730, range * 3);
    return numbers[static_cast<std::size_t>(index % range)];
}
