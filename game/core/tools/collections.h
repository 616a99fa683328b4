// Work on lists and maps that many rooms share.
#pragma once
#include "engine/base/fault.h"
#include <algorithm>
#include <limits>
#include <numeric>
#include <string_view>

namespace MyExtensions {

// The remainder that is never negative for a positive b; 0 when b is 0.
constexpr int PosMod(int a, int b) {
    if (b == 0)
        return 0;
    return a >= 0 ? a % b : b - (-(a + 1)) % b - 1;
}

constexpr int HighestCommonFactor(int a, int b) {
    while (b != 0)
        a = std::exchange(b, a % b);
    return a;
}

// The one with the smallest proximity, the first of equals; an empty value for an empty list.
template <class L, class Proximity> auto Closest(const L& list, Proximity&& proximity) {
    typename L::value_type closest{};
    float least = std::numeric_limits<float>::max();
    for (const auto& each : list)
        if (const float distance = proximity(each); distance < least) {
            least = distance;
            closest = each;
        }
    return closest;
}

// To the left: [a b c d] by 1 becomes [b c d a].
template <class L> void Rotate(L& list, int amount) {
    if (!std::empty(list))
        std::rotate(std::begin(list), std::begin(list) + PosMod(amount, static_cast<int>(std::size(list))),
                    std::end(list));
}

template <class L> void ReverseInPlace(L& list) {
    std::reverse(std::begin(list), std::end(list));
}

template <class L> void Reset(L& list, const typename L::value_type& value) {
    std::fill(std::begin(list), std::end(list), value);
}

template <class L> void Fill(L& list) {
    for (auto& each : list)
        each = {};
}

template <class L> L SubArray(const L& list, std::size_t offset, std::size_t length) {
    if (offset > list.size() || length > list.size() - offset)
        throw Fault("this part of a list is not all there");
    const auto first = list.begin() + static_cast<std::ptrdiff_t>(offset);
    return L(first, first + static_cast<std::ptrdiff_t>(length));
}

template <class L> auto& GetClamped(L& list, int index) {
    if (std::empty(list))
        throw Fault("an empty list has nothing near an index");
    return list[static_cast<std::size_t>(std::clamp(index, 0, static_cast<int>(std::size(list)) - 1))];
}

template <class L> auto ExtractAt(L& list, std::size_t index) {
    auto taken = std::move(list.at(index));
    list.erase(list.begin() + static_cast<std::ptrdiff_t>(index));
    return taken;
}

template <class L, class T> bool Contains(const L& list, const T& item) {
    return std::find(std::begin(list), std::end(list), item) != std::end(list);
}

template <class L> bool ContainsString(const L& list, std::string_view text) {
    return Contains(list, text);
}

// Answers whether it was new.
template <class L> bool AddIfNew(L& list, const typename L::value_type& item) {
    if (Contains(list, item))
        return false;
    list.push_back(item);
    return true;
}

template <class L> auto Sum(const L& list) {
    return std::accumulate(std::begin(list), std::end(list), typename L::value_type{});
}

// Makes an empty value for a key that has none.
template <class M> typename M::mapped_type& ForceGetValue(M& map, const typename M::key_type& key) {
    return map[key];
}

} // namespace MyExtensions
