// Who wants to be told of something. Callbacks may come, go and call again while they are being called.
#pragma once
#include "engine/base/ref.h"
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

// One that fails is logged and costs itself only. One whose owner is gone is never called.
class Callbacks {
public:
    using Function = std::function<void()>;

    void Add(Thing& owner, Function function);
    void Add(Function function) { list.push_back({next++, {}, false, std::move(function)}); } // for good
    void Remove(const Thing& owner);
    void Clear() { list.clear(); }
    bool Empty() const { return list.empty(); }

    // In the order in which they came, without those who come meanwhile.
    // `what` begins the log line of one that fails.
    void Call(const std::string& what) const;
    void CallAndForget(const std::string& what); // each leaves the list before it is called

private:
    struct Entry {
        std::uint64_t number;
        AnyRef owner;
        bool owned;
        Function function;
        void Call(const std::string& what) const;
    };
    std::vector<Entry> list;
    std::uint64_t next = 0;
};
