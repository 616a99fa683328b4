#include "game/core/flow/ready.h"
#include "engine/base/log.h"
#include <algorithm>

std::map<std::string, bool, std::less<>> ReadySteady::readyStates;
std::vector<std::shared_ptr<ReadySteady::Watcher>> ReadySteady::watchers;

struct ReadySteady::Watcher {
    std::string text;
    std::vector<const bool*> watchedStates;
    Callbacks callbacks;
    bool calling = false;

    // Who begins to wait during the calls is called after them.
    void Check() {
        constexpr int MostRounds = 100;
        if (calling)
            return;
        calling = true;
        for (int round = 0; !callbacks.Empty() && Raised(watchedStates).await_ready(); ++round) {
            if (round == MostRounds) {
                Log(Level::Error, "ReadySteady: who waits for " + text + " waits for it again without end");
                callbacks.Clear();
            }
            callbacks.CallAndForget("ReadySteady Exception: ");
        }
        calling = false;
    }
};

const bool& ReadySteady::State(std::string_view flag) {
    const auto known = readyStates.find(flag);
    return known != readyStates.end() ? known->second : readyStates.emplace(flag, false).first->second;
}

std::vector<const bool*> ReadySteady::States(std::string_view flags) {
    std::vector<const bool*> states;
    for (std::size_t end; (end = flags.find('&')) != flags.npos; flags.remove_prefix(end + 1))
        states.push_back(&State(flags.substr(0, end)));
    states.push_back(&State(flags));
    return states;
}

void ReadySteady::Go(std::string_view flag) {
    Log(Level::Information, "ReadySteady.Go " + std::string(flag));
    readyStates.insert_or_assign(std::string(flag), true);
    CheckWatchers();
}

void ReadySteady::Unready(std::string_view flag) {
    readyStates.insert_or_assign(std::string(flag), false);
}

bool ReadySteady::Check(std::string_view flag) {
    const auto known = readyStates.find(flag);
    return known != readyStates.end() && known->second;
}

// By index and with a hold on each: a callback may bring new ones, or a reset may take all.
void ReadySteady::CheckWatchers() {
    for (std::size_t i = 0; i < watchers.size(); ++i)
        std::shared_ptr(watchers[i])->Check();
}

void ReadySteady::WaitForIt(std::string_view flags, Thing& owner, Callbacks::Function callback) {
    auto known = std::ranges::find(watchers, flags,
                                   [](const auto& watcher) -> std::string_view { return watcher->text; });
    if (known == watchers.end()) {
        watchers.push_back(std::make_shared<Watcher>(std::string(flags), States(flags)));
        known = watchers.end() - 1;
    }
    const std::shared_ptr<Watcher> watcher = *known;
    watcher->callbacks.Add(owner, std::move(callback));
    watcher->Check();
}

ReadySteady::Raised ReadySteady::WaitForIt(std::string_view flags) {
    return Raised(States(flags));
}

void ReadySteady::Forget(const Thing& owner) {
    for (const auto& watcher : watchers)
        watcher->callbacks.Remove(owner);
}

void ReadySteady::Reset(std::string_view prefix) {
    for (auto& [flag, raised] : readyStates)
        if (flag.starts_with(prefix))
            raised = false;
    if (!prefix.empty())
        return;
    for (const auto& watcher : watchers) // one of them may be calling just now
        watcher->callbacks.Clear();
    watchers.clear();
}

void ReadySteadyRelay::Describe(Type<ReadySteadyRelay>& type) {
    type.operation("Go", &ReadySteadyRelay::Go);
}
