// Teams: names, sponsors, colours.
#pragma once
#include <string>
#include <vector>

namespace art {
struct Team {
    const char *name, *sponsor, *small;
    int main, second, accent, pattern, number, helmet;
    std::string letters{}; // on the helmet, for who is known by them
};
const std::vector<Team>& Teams();
} // namespace art
