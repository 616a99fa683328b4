// Grandstands, and people behind the barriers.
#include "art/circuit/builders.h"
#include "art/circuit/crowd.h"
#include "art/circuit/site.h"

namespace art {
namespace {
// Pieces of a block are drawn in its own frame: x along the road, y up, and -z away from the road,
// so that higher rows have lower z.
struct Stands : Builder {
    using Builder::Builder;

    // Even a length shorter than one block gives one. Each block marks its ground as taken, which
    // later keeps onlookers from standing in it.
    void Build(const Thing& t) {
        int n = std::max(1, int(t.length / blockWidth));
        float s = t.s;
        for (int k = 0; k < n; ++k) {
            Spot q = c.At(s);
            // blocks touch at their front: on the outside of a corner they stand further round
            float stretch = 1 - q.k * t.side * (q.rail[t.side > 0] + 3.2f);
            // With q.k * t.side = -0.01 and the front 10 m out, stretch is 1.1, so s moves on by
            // blockWidth / 1.1. The clamp keeps a sharp corner from making the step tiny, endless
            // or negative.
            s += blockWidth / clamp(stretch, 0.5f, 2.0f);
            mat4 f = Beside(s, t.side, q.rail[t.side > 0] + 3.2f, -0.1f);
            int id = k + int(t.s);
            Steps(f, id);
            // Accents change in pairs: blocks 0 and 1 go without, 2 and 3 have it, 4 and 5 go
            // without.
            Roof(f, k / 2 & 1);
            Flags(f);
            // Just the two ends of the row are closed. The sign follows t.side because x of the
            // frame runs the other way along the road on the other side.
            if (k == 0)
                Cheek(f, -t.side);
            if (k == n - 1)
                Cheek(f, t.side);
            site.crowd.push_back({f, Vec3(f[3]) + Vec3(0, 4, 0), int(rng.Bits() % 4)});
            for (float d = 0; d <= deep + 2; d += 4)
                Busy(Vec3(f * vec4(0, 0, -d, 1)), 6, true);
        }
    }
    // Thick on the outside of corners, thin elsewhere.
    void Onlookers() {
        for (float s = 0; s < c.length; s += 1.1f)
            for (int side = -1; side <= 1; side += 2) {
                Spot q = c.At(s);
                int e = side > 0;
                // A negative product means the outside of a corner, as for the stretch in Build.
                float want = q.k * side < -0.003f ? 0.55f : 0.10f;
                if (Noise(s / 17, side * 9.0f, 3) > want || rng.Between(0, 1) < 0.35f)
                    continue;
                float x = q.rail[e] + rng.Between(1.1f, 3.1f);
                // Nobody stands within 1 m of the end of the free room, on a side with a shore, or
                // along the pits.
                if (x > q.room[e] - 1 || q.shore[e] > 0 || (side == c.pitSide && c.PitShare(s) > 0))
                    continue;
                mat4 f = rotate(Beside(s, side, x), rng.Between(-0.6f, 0.6f), {0, 1, 0});
                // A person is left out only if both this spot and the one 4 m further back are
                // taken, as they are inside a stand.
                if (!Busy(Vec3(f[3]), 0.3f) || !Busy(Vec3(f[3]) - Vec3(f[2]) * 4.0f, 0.3f))
                    Onlooker(f);
            }
    }

private:
    // The extra 0.05 makes neighbouring blocks overlap by 10 cm, so that no gap shows between
    // them.
    static constexpr float half = blockWidth / 2 + 0.05f, deep = standRows * seatDepth + 1,
                           top = 1.9f + standRows * seatRise;

    void Steps(const mat4& f, int id) {
        Pen pen = SolidPen(f);
        pen.Sheet(-half, -0.8f, half, 1.75f, 0.1f, 0xffffff, adverts, Advert(id * 3));
        for (int r = 0; r < standRows; ++r) {
            float y = 1.75f + r * seatRise, z = -r * seatDepth;
            pen.Floor(-half, z - seatDepth, half, z + 0.1f, y, 0x8f98a2);
            pen.Sheet(-half, y, half, y + seatRise, z - seatDepth, r & 1 ? 0x2b6fd0 : 0x3a7ee0);
        }
        pen.Box({-half, -3, -deep - 0.3f}, {half, top + 3.9f, -deep}, 0xdde2e6);
        // Hangs 5 cm before the back wall; in the same plane the two would flicker.
        pen.Sheet(-half, top + 0.9f, half, top + 2.5f, -deep + 0.05f, 0xffffff, adverts, Advert(id * 5 + 4));
        pen.Sheet(-half, top + 0.7f, half, top + 0.9f, -deep + 0.05f, th.accent);
    }
    void Roof(const mat4& f, bool accent) {
        Pen pen = SolidPen(f);
        float front = 1.4f, back = -deep - 0.8f;
        pen.Panel({-half, top + 2.9f, front}, {half, top + 2.9f, front}, {half, top + 4.4f, back},
                  {-half, top + 4.4f, back}, 0xf4f6f8);
        // The underside, 15 cm lower. Its corners go round the other way, so that it faces down.
        pen.Panel({half, top + 2.75f, front}, {-half, top + 2.75f, front}, {-half, top + 4.25f, back},
                  {half, top + 4.25f, back}, 0xc0c8d0);
        pen.Box({-half, top + 2.5f, 1.35f}, {half, top + 3.3f, 1.6f}, accent ? th.accent : 0xf2f4f6);
        pen.Box({half - 0.35f, 0, -deep * 0.55f}, {half, top + 3.5f, -deep * 0.55f + 0.35f}, 0xe8ecef);
    }
    void Cheek(const mat4& f, int side) { // closes an end
        SolidPen(f).Box({side * half - 0.15f, -1, -deep}, {side * half + 0.15f, top - 1.6f, 0}, 0xc8ced4);
    }
    void Flags(const mat4& f) {
        Pen pen = FinePen(f);
        for (float x : {-3.0f, 3.0f}) {
            pen.Box({x - 0.05f, top + 3, -0.4f}, {x + 0.05f, top + 7.4f, -0.3f}, 0xe0e4e8);
            pen.Flag({x, top + 6.1f, -0.35f}, 1.9f, 1.3f,
                     Pick({0xe0262c, 0x1c60d8, 0xffd23c, 0x14a078, 0xff7a1c}));
        }
    }
    void Onlooker(const mat4& f) {
        // The scale is in the frame, so a flag grows or shrinks with whoever holds it.
        Pen pen = FinePen(scale(f, Vec3(rng.Between(0.9f, 1.06f))));
        int shirt = Pick({0xe0262c, 0x1c60d8, 0xffd23c, 0xf4f4f4, 0x14a078, 0xff7a1c, 0x60c8e8, 0xe8408c});
        pen.Person({}, 0, shirt, Pick({0x2c3440, 0x40506a, 0x8a7a60}),
                   Pick({0xf0bc96, 0xd89a70, 0x9a6440, 0x6a4228}), rng.Between(0, 1) < 0.3f ? 2 : 0);
        if (rng.Between(0, 1) > 0.10f)
            return;
        pen.Box({0.38f, 0.8f, 0.1f}, {0.43f, 3.6f, 0.15f}, 0xe8e8e8);
        pen.Flag({0.43f, 2.6f, 0.12f}, 1.5f, 0.95f, shirt);
    }
};
} // namespace

// Has to run before PutOnlookers, which reads the marks that this leaves in the site.
void BuildStand(Site& site, const Thing& thing) {
    Stands(site).Build(thing);
}
void PutOnlookers(Site& site) {
    Stands(site).Onlookers();
}
} // namespace art
