#include "engine/base/fault.h"
#include <string>

void ThrowIndex(std::size_t index, std::size_t count) {
    const auto place = static_cast<std::ptrdiff_t>(index); // -1 shall read as -1
    throw Fault("no item " + std::to_string(place) + " in a list of " + std::to_string(count));
}
