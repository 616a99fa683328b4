// Front and rear wing with what carries them.
#include "art/car/parts.h"

namespace art {
namespace {
void AddWing(Body& s, const WingShape& w, const Detail& d, Zone zone, bool square) {
    for (int k = 0; k < w.elements; ++k)
        s.Wing(
            d.ribs, d.wing, Painted(zone, 0.9f), [&](float x) { return w.RibAt(k, x); }, k ? 0.10f : 0.13f);
    vec4 p = w.Plate();
    float f = p.x, b = p.y, l = p.z, h = p.w, r = (h - l) * 0.2f;
    std::vector<Vec2> o =
        square
            ? std::vector<Vec2>{{f, l}, {f, h - r}, {f - r * 0.3f, h - r * 0.3f}, {f - r, h}, {b, h}, {b, l}}
            : std::vector<Vec2>{{f, l}, {f, mix(l, h, 0.45f)}, {mix(f, b, 0.5f), h}, {b, h}, {b, l}};
    for (float side : {-1.0f, 1.0f})
        s.Plate(o, side * (w.span + 0.012f), 0.026f, Painted(PLATE, 0.9f));
}
} // namespace

// Wings with what carries them.
void AddWings(Body& front, Body& back, const Era& e, const Detail& d) {
    float tail = TailOf(e);
    AddWing(front, e.frontWing, d, WING_FRONT, false);
    float lift = e.tub.s[0].y0 - e.frontWing.y;
    front.ghost = d.far;
    if (lift > 0.06f)
        for (float side : {1.0f, -1.0f})
            front.Plate({{2.24f, e.frontWing.y},
                         {2.26f, e.tub.s[0].y0 + 0.04f},
                         {1.98f, e.tub.s[0].y0 + 0.06f},
                         {2.02f, e.frontWing.y}},
                        side * e.tub.s[0].w * 0.8f, 0.022f, Painted(PLATE, 0.9f));
    front.ghost = false;
    AddWing(back, e.rearWing, d, WING_REAR, true);
    const WingShape& rw = e.rearWing;
    if (e.winglets > 1) // lower beam
        back.Wing(d.ribs / 2 + 1, d.wing, Painted(WING_REAR, 0.9f), [&](float t) {
            return Rib{{t * rw.span, rw.plateLow + 0.06f, rw.z - 0.06f}, 0.27f, 0.38f};
        });
    float top = rw.y - rw.dip, z = rw.z - 0.08f;
    back.Plate({{tail + 0.34f, 0.44f}, {z, top - 0.03f}, {z - 0.16f, top - 0.03f}, {tail + 0.08f, 0.43f}}, 0,
               0.034f, CARBON);
}
} // namespace art
