// Houses and camps in the open land. Their fronts look at the road.
#include "art/circuit/builders.h"
#include "art/circuit/site.h"

namespace art {
namespace {
struct Villages : Builder {
    using Builder::Builder;

    void Build() {
        for (int k = 0; k < 900; ++k) {
            float x = land.corner.x + rng.Between(0, 1) * land.nx * Land::cell,
                  z = land.corner.y + rng.Between(0, 1) * land.ny * Land::cell;
            float free = land.Free(x, z), low = 1e9, high = -1e9;
            if (free < 9 || free > (k % 3 ? 50 : 240))
                continue;
            for (float a : {-6.0f, 6.0f})
                for (float b : {-6.0f, 6.0f}) {
                    low = std::min(low, land.At(x + a, z + b));
                    high = std::max(high, land.At(x + a, z + b));
                }
            Vec3 p(x, high, z);
            if (high - low > 3.6f || land.Flooded(p) || Busy(p, 11) || rng.Between(0, 1) < 0.55f)
                continue;
            mat4 f = TowardsRoad(p);
            if (free < 32 && k % 2)
                Camp(f);
            else if (th.mood == Mood::forest)
                Chalet(f);
            else
                ClayHouse(f, k & 1);
            Busy(p, 10, true);
        }
    }

private:
    mat4 TowardsRoad(Vec3 p) const {
        Vec3 to(1e5f, 0, 0);
        for (std::size_t i = 0; i < c.spots.size(); i += 10) {
            Vec3 d = c.spots[i].p - p;
            d.y = 0;
            if (dot(d, d) < dot(to, to))
                to = d;
        }
        to = normalize(to);
        return mat4(vec4(cross(Vec3(0, 1, 0), to), 0), vec4(0, 1, 0, 0), vec4(to, 0), vec4(p, 1));
    }
    void Camp(const mat4& f) {
        for (int j = 0; j < 5; ++j) {
            float x = -8 + j * 4.0f;
            Pen tent = SolidPen(f).Moved({x, -0.5f, rng.Between(-5, 4)}, rng.Between(-0.5f, 0.5f));
            tent.Gable({-1.3f, 0.5f, -1.6f}, {1.3f, 0.5f, 1.6f}, 1.6f,
                       Pick({0xff8a2c, 0x2c9ae0, 0xe8402c, 0x8ac83a, 0xffd23c}), 0xf4e8d0, 0.2f);
            FinePen(f).Person({x, 0, 6}, rng.Between(-1, 1), Pick({0xe0262c, 0x1c60d8, 0xffd23c}), 0x2c3440,
                              0xe8b48c, j % 3);
        }
    }
    void Chalet(const mat4& f) {
        Pen pen = SolidPen(f);
        float w = rng.Between(4.5f, 6.5f), d = rng.Between(4, 5);
        pen.Box({-w, -3, -d}, {w, 1.0f, d}, 0xa8a49a);
        pen.Walls({-w, 1.0f, -d}, {w, 6.2f, d}, Pick({0xc88a50, 0xa86c3c, 0x8a5430}), timber, {12.8f, 11},
                  rng.Bits() % 4 * 0.25f);
        pen.Gable({-w, 6.2f, -d}, {w, 6.2f, d}, 3.4f, Pick({0x7a3428, 0x4a4e58, 0x8a4030}), 0xa06838, 1.3f);
        pen.Box({w * 0.4f, 6, -1}, {w * 0.4f + 0.9f, 10.6f, -0.1f}, 0xb0a498);
    }
    void ClayHouse(const mat4& f, bool upperFloor) {
        Pen pen = SolidPen(f);
        float w = rng.Between(4, 8), d = rng.Between(4, 6), h = float(Pick({4, 7}));
        const int wall = Pick({0xd89a68, 0xe0ac78, 0xc88858, 0xe8bc8c}); // clay, with beams that stick out
        const auto block = [&](Vec3 low, Vec3 high) {
            pen.Box(low, high, wall);
            pen.Box({low.x - 0.2f, high.y, low.z - 0.2f}, {high.x + 0.2f, high.y + 0.5f, high.z + 0.2f},
                    wall);
            for (float x = low.x + 0.8f; x < high.x - 0.6f; x += 1.5f)
                pen.Box({x, high.y - 0.7f, high.z}, {x + 0.25f, high.y - 0.45f, high.z + 0.7f}, 0x6a4028);
            for (float x = low.x + 1.2f; x < high.x - 1.6f; x += 3)
                pen.Box({x, high.y - 2.6f, high.z}, {x + 0.9f, high.y - 1.4f, high.z + 0.05f}, 0x2a5a68);
        };
        block({-w, -3, -d}, {w, h, d});
        pen.Box({-0.7f, 0, d}, {0.7f, 2.2f, d + 0.06f}, 0x2a8a8a);
        if (upperFloor)
            block({-w * 0.5f, h + 0.5f, -d * 0.6f}, {w * 0.3f, h + 3.6f, d * 0.4f});
    }
};
} // namespace

void BuildVillages(Site& site) {
    Villages(site).Build();
}
} // namespace art
