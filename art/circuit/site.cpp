/*
 * Answers two questions about a place on the ground: how much floodlight falls there, and whether
 * something already stands there. Lamps::Add enters a lamp in nine cells, so that At has to read
 * just one. Busy tests and marks the same grid of squares, so a builder must test before it marks.
 */
#include "art/circuit/site.h"

namespace art {
// As the liveries of those who drive for them: the player's team has the last garage.
int PitColour(int garage) {
    constexpr int all[] = {0x1c60d8, 0xffc21a, 0x14a078, 0xff7a1c, 0x1cb8b8,
                           0xe8408c, 0xf0f2f4, 0x7a3ad0, 0x5cc3f2, 0xe0262c};
    return all[garage % 10];
}

float Lamps::At(Vec3 p) const {
    auto it = net.find(Cell(p));
    if (it == net.end())
        return 0;
    float sum = 0;
    for (Vec3 q : it->second) {
        float d = ((q.x - p.x) * (q.x - p.x) + (q.z - p.z) * (q.z - p.z)) / (13 * 13);
        // A lamp right here adds 1, one that is 13 m away 1 / 4.
        sum += 1 / ((1 + d) * (1 + d));
    }
    return std::min(1.0f, sum * 1.05f);
}

void Lamps::Add(Vec3 foot) {
    auto [x, z] = Cell(foot);
    for (int b = -1; b <= 1; ++b)
        for (int a = -1; a <= 1; ++a)
            net[{x + a, z + b}].push_back(foot);
}

bool Site::Busy(Vec3 p, float r, bool mark) {
    int x0 = int((p.x - r - land.corner.x) / 5), x1 = int((p.x + r - land.corner.x) / 5);
    int y0 = int((p.z - r - land.corner.y) / 5), y1 = int((p.z + r - land.corner.y) / 5);
    // Ground off the grid counts as taken, and nothing gets marked there.
    if (x0 < 0 || y0 < 0 || x1 >= Across() || y1 >= Down())
        return true;
    for (int y = y0; y <= y1; ++y)
        for (int x = x0; x <= x1; ++x) {
            uint8_t& t = taken[y * Across() + x];
            if (mark)
                t = 1;
            else if (t)
                return true;
        }
    return false;
}
} // namespace art
