// A block of a grandstand: ten rows of twenty seats, 12 m wide, in three levels of detail.
#include "art/circuit/crowd.h"
#include "art/circuit/pen.h"

namespace art {
namespace {
struct Fans {
    int variant, level;
    Random rng;
    Mesh m{};
    Pen pen{&m};

    int Shirt() { // fans of one team sit together: each block leans to two colours
        const int teams[4][2] = {
            {0xe0262c, 0xffd23c}, {0x1c60d8, 0xf4f4f4}, {0xff7a1c, 0x26262c}, {0x14a078, 0xf4f4f4}};
        const int any[] = {0xe03030, 0x2b60d0, 0xf4f4f4, 0x30343c, 0xf6c730,
                           0x2fa05a, 0xf08028, 0x60c8e8, 0xf49ac0};
        return rng.Between(0, 1) < 0.62f ? teams[variant % 4][rng.Between(0, 1) < 0.3f] : any[rng.Bits() % 9];
    }
    void Fan(float x, float y, float z) {
        const int skins[] = {0xf0bc96, 0xd89a70, 0x9a6440, 0x6a4228};
        int colour = Shirt(), skin = skins[rng.Bits() % 4];
        bool wave = rng.Between(0, 1) < 0.28f;
        float top = y + (rng.Between(0, 1) < 0.3f ? 0.96f : 0.62f); // some stand
        std::size_t first = m.points.size();
        if (level == 0)
            Close(x, y, z, top, colour, skin, wave);
        else {
            pen.Sheet(x - 0.21f, y - 0.1f, x + 0.21f, top, z, colour);
            pen.Sheet(x - 0.13f, top + 0.02f, x + 0.13f, top + 0.32f, z, skin);
            if (wave)
                pen.Sheet(x + 0.2f, top - 0.1f, x + 0.34f, top + 0.42f, z, skin);
        }
        const float jump = rng.Between(0, 6.28f);
        for (std::size_t k = first; k < m.points.size(); ++k)
            m.points[k].texture = {jump, wave ? 1.0f : 0.35f}; // when and how much it jumps
    }
    void Close(float x, float y, float z, float top, int colour, int skin, bool wave) {
        const vec4 all(0, 0, 1, 1);
        pen.Box({x - 0.21f, y - 0.1f, z - 0.14f}, {x + 0.21f, top, z + 0.16f}, colour, plain, all, false);
        pen.Ball({x, top + 0.17f, z}, 0.165f, skin, 5);
        for (float a : {x - 0.34f, x + 0.22f})
            if (wave)
                pen.Box({a, top - 0.2f, z}, {a + 0.12f, top + 0.46f, z + 0.12f}, skin, plain, all, false);
        if (!wave && rng.Between(0, 1) < 0.18f)
            pen.Sheet(x, top + 0.5f, x + 0.9f, top + 1.05f, z + 0.2f, colour); // a flag
    }
    void FarRow(int row, float y, float z) {
        float u = variant * 0.31f, v = row % 8 * 0.125f;
        pen.Panel({-6, y - 0.1f, z + 0.1f}, {6, y - 0.1f, z + 0.1f}, {6, y + 0.95f, z - 0.25f},
                  {-6, y + 0.95f, z - 0.25f}, 0xffffff, crowd, {u, v + 0.004f, u + 1, v + 0.121f});
    }
};

} // namespace

Mesh Seats(int variant, int level) {
    Fans f{variant, level, Random(uint64_t(variant * 131 + 17))};
    for (int row = 0; row < standRows; ++row) {
        float y = 1.9f + row * seatRise, z = -row * seatDepth - 0.45f;
        if (level == 2)
            f.FarRow(row, y, z);
        for (int seat = 0; seat < 20 && level < 2; ++seat)
            if (f.rng.Between(0, 1) > 0.07f)
                f.Fan(-5.7f + seat * 0.6f + f.rng.Between(-0.06f, 0.06f), y, z);
    }
    f.m.Measure();
    return std::move(f.m);
}
} // namespace art
