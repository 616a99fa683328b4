#include "art/circuit/circuit.h"

namespace art {
// In the lowest place of each stretch, beside the line. Not where cars start.
std::vector<Circuit::Puddle> Circuit::Puddles() const {
    constexpr int Stretch = 55, Start = 40; // samples
    constexpr float FromLine = 3.4f, FromEdge = 1.2f;
    std::vector<Puddle> all;
    for (int first = Start; first + Stretch + Start < int(spots.size()); first += Stretch) {
        int lowest = first;
        for (int i = first + 1; i < first + Stretch - 10; ++i) // two of them keep apart
            if (spots[i].p.y < spots[lowest].p.y - 0.01f)
                lowest = i;
        const Spot& spot = spots[lowest];
        const float side = spot.line > 0 ? -1.0f : 1.0f, most = spot.w - FromEdge;
        all.push_back({lowest, clamp(spot.line + side * FromLine, -most, most)});
    }
    return all;
}
} // namespace art
