// What hangs in the sky: balloons, an airship, stars; and the lights of far villages.
#include "art/circuit/builders.h"
#include "art/circuit/site.h"

namespace art {
namespace {
struct Aloft : Builder {
    using Builder::Builder;

    void Build() {
        if (th.town && !th.water)
            Stars();
        if (th.town)
            return Airship(c.At(760).p + Vec3(260, 125, 60));
        if (th.mood == Mood::desert) {
            Stars();
            FarLights();
        }
        for (int k = 0; k < 9; ++k) {
            Spot q = c.At(c.length * (k + 0.3f) / 9);
            Balloon(q.p + q.t * 330.0f + q.r * rng.Between(-190, 190) + Vec3(0, rng.Between(70, 150), 0),
                    k % 4);
        }
    }

private:
    // A ball pulled into shape; the function gets a place on the unit ball and gives place and colour.
    template <class F> static void Shape(Pen pen, int n, F f) {
        std::size_t first = pen.m->points.size();
        pen.Ball({0, 0, 0}, 1, 0xffffff, n);
        mat4 back = inverse(pen.f);
        for (std::size_t i = first; i < pen.m->points.size(); ++i) {
            MeshPoint& v = pen.m->points[i];
            auto [p, colour] = f(Vec3(back * vec4(v.at, 1)), int(i - first) % (n + 1));
            v.at = pen.At(p);
            v.colour = Rgb(colour, 0);
        }
    }
    void Airship(Vec3 p) {
        Pen pen = HighPen(rotate(translate(mat4(1), p), 0.5f, {0, 1, 0}));
        Shape(pen, 16, [](Vec3 d, int) {
            return std::pair(d * Vec3(34, 9.5f, 9.5f), abs(d.y) < 0.35f ? 0xe0262c : 0xffffff);
        });
        pen.Box({-6, -11.5f, -2}, {6, -9, 2}, 0x2c3440);
        for (int k = 0; k < 4; ++k)
            Pen{pen.m, rotate(pen.f, k * 1.5708f, {1, 0, 0})}.Box({-36, 3, -0.4f}, {-25, 12, 0.4f}, 0xe0262c);
    }
    void Balloon(Vec3 p, int kind) {
        static const int colours[][3] = {{0xe0262c, 0xffd23c, 0xffffff},
                                         {0x1c60d8, 0xffffff, 0x60c8e8},
                                         {0xff7a1c, 0x7a3ad0, 0xffd23c},
                                         {0x14a078, 0xf4f4f4, 0xffc21a}};
        Pen pen = HighPen(translate(mat4(1), p));
        Shape(pen, 16, [&](Vec3 d, int column) {
            float wide = 11 * (1 - 0.55f * smoothstep(0.2f, -1.0f, d.y));
            return std::pair(d * Vec3(wide, d.y < 0 ? 15 : 11, wide),
                             colours[kind][column / 2 % 2 + (abs(d.y) < 0.2f)]);
        });
        pen.Box({-1.3f, -20, -1.3f}, {1.3f, -18.2f, 1.3f}, 0x8a5a30);
        for (float x : {-1.2f, 1.1f})
            pen.Box({x, -18.2f, -0.1f}, {x + 0.1f, -14, 0.1f}, 0x30343c);
    }
    void Stars() {
        Vec3 middle(land.corner.x + land.nx * Land::cell / 2, 0, land.corner.y + land.ny * Land::cell / 2);
        for (int k = 0; k < 130; ++k) {
            float a = rng.Between(0, 6.28f), h = rng.Between(0.25f, 0.9f), flat = sqrt(1 - h * h);
            site.glows.push_back({middle + 4600.0f * Vec3(cos(a) * flat, h, sin(a) * flat),
                                  rng.Between(0.35f, 0.9f), Vec3(0.8f, 0.85f, 1.0f)});
        }
    }
    void FarLights() {
        for (int k = 0; k < 260; ++k) {
            float x = land.corner.x + rng.Between(0, 1) * land.nx * Land::cell,
                  z = land.corner.y + rng.Between(0, 1) * land.ny * Land::cell;
            if (land.Free(x, z) < 70 || Noise(x / 90, z / 90, 41) < 0.62f)
                continue;
            site.glows.push_back(
                {{x, land.At(x, z) + 2.5f, z}, rng.Between(0.8f, 1.8f), Vec3(1.6f, 0.85f, 0.35f)});
        }
    }
};
} // namespace

void BuildAloft(Site& site) {
    Aloft(site).Build();
}
} // namespace art
