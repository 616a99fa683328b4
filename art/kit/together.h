// Work that falls into equal parts, done by as many threads as the machine has processors.
#pragma once
#include <functional>

namespace art {
// Calls `work` for 0 to count - 1, in no order; returns when all is done. What one of them throws comes out
// of it.
void Together(int count, const std::function<void(int)>& work);
} // namespace art
