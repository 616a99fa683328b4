// A town: a front of houses along the road, and streets behind it.
#include "art/circuit/builders.h"
#include "art/circuit/site.h"

namespace art {
namespace {
// A house has its front at z = 0 of its frame and its back at -d, with x from -w to w.
struct Town : Builder {
    using Builder::Builder;

    // The fronts go first and mark their ground, so that the houses behind fill only what is left.
    void Build() {
        FrontOfHouses(-1);
        FrontOfHouses(1);
        for (float z = std::max(land.quay + 60, land.corner.y + 20);
             z < land.corner.y + land.ny * Land::cell - 20; z += 21)
            for (float x = land.corner.x + 20; x < land.corner.x + land.nx * Land::cell - 20; x += 19)
                HouseBehind(x, z);
    }

private:
    enum Style { old, flat, tower };

    void FrontOfHouses(int side) {
        for (float s = 0; s < c.length;) {
            float w = rng.Between(6, 9.5f), d = rng.Between(10, 13);
            // As w is half the width, s is the near edge of the house and s + w its middle.
            Spot q = c.At(s + w);
            float off = q.rail[side > 0] + 4.5f;
            mat4 f = Beside(s + w, side, off);
            Vec3 middle = Vec3(f * vec4(0, 0, -d * 0.5f, 1));
            bool room = abs(q.k) < 0.03f && q.room[side > 0] > off + d && middle.z > land.quay + 40;
            // Too sharp a bend, too little room or taken ground: try again 5 m on, with a new
            // size.
            if (!room || Busy(middle, d * 0.45f) || land.Free(middle.x, middle.z) < 5) {
                s += 5;
                continue;
            }
            // The frame follows the road's height, but may be no more than 1.2 m above the ground
            // under the middle of the house.
            f[3].y = std::min(f[3].y, land.At(middle.x, middle.z) + 1.2f);
            const Style style = rng.Between(0, 1) < 0.72f * (1 - th.towers) ? old : flat;
            // A product of two draws is mostly small, so high houses are rare. At 0.25 a house
            // gets 3 + 1 floors, a tower 3 + 6.
            const float high = rng.Between(0, 1) * rng.Between(0, 1);
            const bool up = high > 0.1f && th.towers > 0 && rng.Between(0, 1) < th.towers;
            House(SolidPen(f), w, d, 3 + int(high * (up ? 26 : 6)), up ? tower : style);
            // Circles along the front cover the width: for w = 8 they lie at -6, -2, 2 and 6.
            for (float a = -w + 2; a <= w - 1; a += 4)
                Busy(Vec3(f * vec4(a, 0, -d * 0.5f, 1)), d * 0.45f, true);
            for (int k = 0; k < 5; ++k) // people watch from the pavement
                FinePen(f).Person({rng.Between(-w, w), 0, rng.Between(1.6f, 3.2f)}, rng.Between(-0.5f, 0.5f),
                                  Pick({0xe0262c, 0x1c60d8, 0xffd23c, 0xf4f4f4, 0x14a078}), 0x2c3440,
                                  0xd89a70, k % 3);
            // Most neighbours stand less than 0.6 m apart; about one gap in five can be up to 10 m
            // wide.
            s += 2 * w + rng.Between(0, 1) * (rng.Between(0, 1) < 0.2f ? 10 : 0.6f);
        }
    }
    void HouseBehind(float x, float z) {
        Vec3 p(x + rng.Between(-1, 1), 0, z + rng.Between(-2, 2));
        float free = land.Free(p.x, p.z);
        if (free < 17 || Busy(p, 8) || Noise(x / 60, z / 60, 12) < 0.27f ||
            (free > 260 && rng.Between(0, 1) < 0.45f))
            return;
        // Sunk by 0.8 m, so that no gap shows below the walls on uneven ground.
        p.y = land.At(p.x, p.z) - 0.8f;
        // Half of the houses are turned round a point 5 m behind p, near the middle of their 11 m
        // depth. So both kinds cover nearly the same ground: from -11 to 0 along z, or from -10 to
        // 1.
        mat4 f = rotate(translate(mat4(1), p + Vec3(0, 0, -5)), (rng.Bits() & 1) * 3.14159f, {0, 1, 0});
        // More towers also need less free land: at 0.45 the limit is 30, without any it is 120 and
        // 7 in 100 pass.
        const bool high = free > 120 - 200 * th.towers && rng.Between(0, 1) < std::max(th.towers, 0.07f);
        Style style = high ? tower : rng.Between(0, 1) < 0.8f - th.towers ? old : flat;
        int floors = style == tower ? 12 + int(rng.Between(0, 1) * 8) : 2 + int(rng.Between(1, 4));
        House(SolidPen(translate(f, {0, 0, 5})), rng.Between(6.5f, 8.5f), 11, floors, style);
        Busy(p, 7, true);
    }
    // w: half its width, d: depth, both in metres.
    void House(Pen pen, float w, float d, int floors, Style style) {
        // The 12.8 and 16 given to Walls are four and five floors of this height; change them
        // together.
        float h = floors * 3.2f;
        if (style == old)
            OldHouse(pen, w, d, h);
        else if (style == flat) {
            pen.Walls({-w, 0, -d}, {w, h, 0}, Pick({0xffffff, 0xf4ead8, 0xe4f0f4, 0xffe8d0}), flats,
                      {12.8f, 12.8f}, rng.Bits() % 4 * 0.25f);
            pen.Box({-w - 0.5f, h, -d - 0.5f}, {w + 0.5f, h + 0.5f, 0.5f}, 0xf8f8f6);
            pen.Box({-w * 0.4f, h + 0.5f, -d * 0.7f}, {w * 0.3f, h + 3, -d * 0.3f}, 0xd8dcdf);
        } else {
            pen.Walls({-w, 0, -d}, {w, h, 0}, Pick({0xbfe4f4, 0xd8ecf0, 0xa8d0e8}), glass, {16, 16});
            pen.Box({-w - 0.3f, h, -d - 0.3f}, {w + 0.3f, h + 1, 0.3f}, 0xe8eef2);
            pen.Box({-0.2f, h + 1, -d / 2}, {0.2f, h + 9, -d / 2 + 0.4f}, 0xd03030);
        }
    }
    void OldHouse(Pen pen, float w, float d, float h) { // plaster, tiles, a shop below
        int wall =
            Pick({0xf6c88a, 0xf2a27a, 0xf7e2b4, 0xe98a7a, 0xf4f0e4, 0xffd27a, 0xdfe8d4, 0xf0b0a0, 0xa8cfe0});
        pen.Walls({-w, 0, -d}, {w, h, 0}, wall, town, {12.8f, 12.8f}, rng.Bits() % 4 * 0.25f);
        // Reaches 6 m down, to hide the gap where the ground falls away below the front.
        pen.Sheet(-w, -6, w, 0, 0.01f, 0xb8b0a4);
        pen.Box({-w - 0.3f, h, -d - 0.3f}, {w + 0.3f, h + 0.35f, 0.3f}, 0xfaf6ec);
        // The shorter half span sets the height: for w = 7 and d = 12 it is 6 * 0.62 = 3.72 m.
        pen.Hip({-w, h + 0.35f, -d}, {w, h + 0.35f, 0}, std::min(w, d / 2) * 0.62f,
                Pick({0xc8603a, 0xb85432, 0xd0704a}));
        int awning = Pick({0xe0262c, 0x1c60d8, 0x14a078, 0xf0a020});
        float a = w - 0.5f;
        // Shop and sign lie 3 and 5 cm before the wall, each in a plane of its own, so that they
        // do not flicker.
        pen.Sheet(-a, 0.1f, a, 2.7f, 0.03f, 0x34424e);
        pen.Sheet(-a, 2.7f, a, 3.1f, 0.05f, awning);
        pen.Panel({-a, 2.3f, 1.5f}, {a, 2.3f, 1.5f}, {a, 3.0f, 0.05f}, {-a, 3.0f, 0.05f}, awning);
    }
};
} // namespace

void BuildTown(Site& site) {
    Town(site).Build();
}
} // namespace art
