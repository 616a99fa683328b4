// Teams: names, sponsors, colours.
#pragma once
#include <vector>

namespace art {
struct Team {
    const char *name, *sponsor, *small;
    int main, second, accent, pattern, number, helmet;
};
const std::vector<Team>& Teams();
} // namespace art
