// What can be won, each on a foot of its own. They stand on 0 and are about 3 high, in shares of half a head.
#pragma once
#include "art/people/clay.h"

namespace art {
std::function<void(Mesh&)> FindTrophy(std::string_view name); // "trophy/cup"; none for an unknown one
} // namespace art
