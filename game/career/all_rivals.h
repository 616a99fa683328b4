// All rivals of the league that is played, at once: what is set on it is set on each of their drivers.
#pragma once
#include "game/core/data/context.h"

class AllRivals : public BaseContext {
public:
    std::string UID() const override { return "AllRivals"; }
    void ContextSet(std::string_view key, const Value& value) override;
};
