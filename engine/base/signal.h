// News that anybody may hear.
//
//     Signal<int> lap;                                          // where it happens
//     Listener listener = lap.Hear([this](int lap) { ... });    // a member of who wants to know
//
// Who keeps the listener hears every news, in the order in which they began to listen; when it goes, so do
// they.
#pragma once
#include "engine/base/log.h"
#include <exception>
#include <memory>

using Listener = std::shared_ptr<void>;

template <class... News> class Signal {
public:
    using Function = std::function<void(News...)>;

    [[nodiscard]] Listener Hear(Function function) {
        auto ear = std::make_shared<Function>(std::move(function));
        ears.push_back(ear);
        return ear;
    }

    // Who begins to listen meanwhile hears the next one. A listener that fails does not hold up the others.
    void Tell(News... news) {
        std::erase_if(ears, [](const auto& ear) { return ear.expired(); });
        for (const std::weak_ptr<Function>& each : std::vector<std::weak_ptr<Function>>(ears))
            if (const std::shared_ptr<Function> ear = each.lock())
                try {
                    (*ear)(news...);
                } catch (const std::exception& fault) {
                    Log(Level::Error, fault.what());
                }
    }

private:
    std::vector<std::weak_ptr<Function>> ears;
};
