// What a rewind brings back. A component stores the same number of floats each time, and reads them in the
// same order.
#pragma once
#include "game/core/tools/floats.h"

class ISnapshot {
public:
    using Floats = MyExtensions::Floats;
    virtual ~ISnapshot() = default;
    virtual bool Include() { return true; } // asked once, when the race begins
    virtual void Store(Floats& buffer, std::size_t& offset) = 0;
    virtual void Retrieve(const Floats& buffer, std::size_t& offset) = 0;
};
