// Records as JSON text, for saves and the log.
#pragma once
#include "engine/base/fault.h"
#include "engine/base/shuffle.h"
#include "engine/scene/json.h"

namespace JsonHelper {
template <class T> std::string ToJSON(const T& data) {
    return ToJson(data);
}
// An empty record for no text, and for one that is no JSON.
template <class T> T FromJSON(std::string_view text) {
    T data{};
    if (!text.empty())
        FromJson(text, data);
    return data;
}
} // namespace JsonHelper

// Maps have no place in JSON records; a list of their pairs has: {"pairs":[{"key":"ANN","value":3}]}.
template <class A, class B> struct StupidJSONHack {
    struct Pair {
        A key{};
        B value{};
        static void Describe(Type<Pair>& type) { type.field("key", &Pair::key).field("value", &Pair::value); }
    };
    struct PairArray {
        List<Pair> pairs;
        static void Describe(Type<PairArray>& type) { type.field("pairs", &PairArray::pairs); }
    };
};

namespace MyExtensions {
template <class Map> std::string ToJSON(const Map& map) {
    typename StupidJSONHack<typename Map::key_type, typename Map::mapped_type>::PairArray array;
    for (const auto& [key, value] : map)
        array.pairs.push_back({key, value});
    return JsonHelper::ToJSON(array);
}
// What was in the map before is gone, whatever the text is.
template <class Map> void FromJSON(Map& map, std::string_view text) {
    using Hack = StupidJSONHack<typename Map::key_type, typename Map::mapped_type>;
    map.clear();
    for (const auto& pair : JsonHelper::FromJSON<typename Hack::PairArray>(text).pairs)
        map.insert_or_assign(pair.key, pair.value);
}
} // namespace MyExtensions

namespace ArrayShuffle {
template <class L> void Do(L& list, int count, Random& random) {
    Shuffle(list, random, count);
}
} // namespace ArrayShuffle
