#include "game/core/tools/chance.h"
#include "engine/base/clock.h"
#include <chrono>

namespace {
int FirstOf(std::int64_t seed) {
    return static_cast<int>(Random(static_cast<std::uint32_t>(seed)).Bits());
}
} // namespace

int MyExtensions::TrueRandomInt() {
    static const auto start = std::chrono::steady_clock::now();
    const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
    return FirstOf(static_cast<std::int64_t>(passed.count() * 12'344'556));
}

int MyExtensions::EditorRandomInt() {
    return FirstOf(Clock::LocalTicks());
}

std::int64_t MyExtensions::ThisMinute() {
    return Clock::LocalTicks() / 600'000'000;
}
