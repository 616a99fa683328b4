// Named flags that say how far the game has come, and callbacks and routines that wait for them.
//
//     ReadySteady::WaitForIt("R_CanDrive&R_MapReady", *this, [this] { Begin(); });
//     co_await ReadySteady::WaitForIt("Persistent");
#pragma once
#include "engine/routine/waits.h"
#include "engine/scene/component.h"
#include "game/core/tools/callbacks.h"
#include <algorithm>
#include <map>
#include <memory>

class ReadySteady {
public:
    // Waits for all of its flags; does not wait at all when they are raised.
    class Raised;

    static void Go(std::string_view flag);
    static void Unready(std::string_view flag);
    static bool Check(std::string_view flag);
    // The flag itself, for those who look at it again and again. It stays in its place for good.
    static const bool& State(std::string_view flag);

    // Calls once, when all flags are raised: at once if they are. Flags are joined by '&'.
    static void WaitForIt(std::string_view flags, Thing& owner, Callbacks::Function callback);
    static Raised WaitForIt(std::string_view flags);
    static void Forget(const Thing& owner); // all that it waits for

    // Withdraws the flags that begin so. An empty prefix withdraws all and forgets who waits.
    static void Reset(std::string_view prefix);

private:
    struct Watcher;
    static std::vector<const bool*> States(std::string_view flags);
    static void CheckWatchers();

    static std::map<std::string, bool, std::less<>> readyStates; // never loses a flag
    static std::vector<std::shared_ptr<Watcher>>
        watchers; // one for each text, in the order of their first use
};

class ReadySteady::Raised : public Wait<Raised> {
public:
    explicit Raised(std::vector<const bool*> flags) : flags(std::move(flags)) {}
    bool await_ready() const {
        return std::ranges::all_of(flags, [](const bool* flag) { return *flag; });
    }
    bool Over(const Clock&) const { return await_ready(); }

private:
    std::vector<const bool*> flags;
};

// Raises flags that scenes and animations choose.
class ReadySteadyRelay : public Component {
public:
    void Go(const std::string& flag) { ReadySteady::Go(flag); }
    static void Describe(Type<ReadySteadyRelay>& type);
};
