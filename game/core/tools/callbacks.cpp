#include "game/core/tools/callbacks.h"
#include "engine/base/log.h"
#include "game/core/tools/errors.h"
#include <algorithm>

void Callbacks::Entry::Call(const std::string& what) const try {
    if (!owned || owner)
        function();
} catch (...) {
    Log(Level::Error, what + ErrorText());
}

void Callbacks::Add(Thing& owner, Function function) {
    std::erase_if(list,
                  [](const Entry& entry) { return entry.owned && !entry.owner; }); // they never come back
    list.push_back({next++, &owner, true, std::move(function)});
}

void Callbacks::Remove(const Thing& owner) {
    std::erase_if(list, [&](const Entry& entry) { return entry.owned && entry.owner.Target() == &owner; });
}

void Callbacks::Call(const std::string& what) const {
    for (const Entry& entry : std::vector(list))
        if (std::ranges::binary_search(list, entry.number, {},
                                       &Entry::number)) // nobody has removed it meanwhile
            entry.Call(what);
}

void Callbacks::CallAndForget(const std::string& what) {
    const std::uint64_t newcomer = next;
    while (!list.empty() && list.front().number < newcomer) {
        const Entry entry = std::move(list.front());
        list.erase(list.begin());
        entry.Call(what);
    }
}
