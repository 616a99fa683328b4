// All tweaks by name, in the order in which they came. Never loses one.
#pragma once
#include "game/core/data/tweak.h"
#include <deque>
#include <memory>
#include <unordered_map>

class TweakRegistry {
public:
    struct Entry {
        std::string name;
        Tweak* tweak;
        std::unique_ptr<Tweak> own; // when it was made while the game runs
    };

    Tweak* Find(std::string_view name) const { // null when there is none
        const auto found = places.find(name);
        return found == places.end() ? nullptr : found->second->tweak;
    }
    void Add(std::string_view name, Tweak& tweak) { Enter(name).tweak = &tweak; }
    template <class T> T& Make(std::string_view name, Tweak::SaveType saved = Tweak::SaveType::None) {
        auto made = std::make_unique<T>(saved);
        T& tweak = *made;
        Entry& entry = Enter(name);
        if (entry.own)
            retired.push_back(std::move(entry.own)); // somebody may still hold it
        entry.own = std::move(made);
        entry.tweak = &tweak;
        return tweak;
    }

    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }
    std::size_t size() const { return entries.size(); }
    // Counts up whenever a name gets a tweak: who holds one that was found by name looks it up again.
    std::uint64_t Version() const { return version; }

private:
    Entry& Enter(std::string_view name) {
        ++version;
        if (const auto found = places.find(name); found != places.end())
            return *found->second;
        Entry& entry = entries.emplace_back(std::string(name), nullptr, nullptr);
        places.emplace(entry.name, &entry);
        return entry;
    }

    std::deque<Entry> entries; // a deque, so that they stay where they are
    std::unordered_map<std::string_view, Entry*> places;
    std::vector<std::unique_ptr<Tweak>> retired;
    std::uint64_t version = 0;
};
