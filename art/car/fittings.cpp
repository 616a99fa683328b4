// What is fitted to a body: mirrors, screen, blade, winglets, halo, camera.
#include "art/car/parts.h"

namespace art {
namespace {
void AddMirrors(Body& b, const Era& e, const Detail& d) {
    const Section tub = e.tub.At(0.5f);
    for (float side : {1.0f, -1.0f}) {
        Vec3 m(side * (CockpitOf(e).w + 0.24f), tub.y1 + 0.13f, 0.50f);
        Profile shell{{{m.z + 0.05f, m.x, 0.085f, m.y - 0.045f, m.y + 0.045f, 4},
                       {m.z - 0.03f, m.x, 0.09f, m.y - 0.05f, m.y + 0.05f, 4}}};
        // Painted, so it is made at every level; the stay below has no paint and can go from afar.
        // Without a tail the shell stays open at the back, where the glass sits.
        b.Loft(shell, 2, std::max(6, d.around / 2), Painted(COVER), 0.03f, 0);
        b.Block({m.x, m.y, m.z - 0.032f}, {0.075f, 0.038f, 0.004f}, {Rgb(0xaebfd0), 1});
        if (!d.far)
            b.Tube({{side * tub.w * 0.9f, tub.y1 - 0.08f, 0.5f}, m - Vec3(0, 0.03f, 0)}, {0.016f, 0.010f}, 4,
                   CARBON);
    }
}
void AddScreen(Body& b, const Era& e, const Detail& d) {
    const Opening hole = CockpitOf(e);
    const int n = d.far ? 4 : 9;
    b.Surface(n, 2, {Rgb(0x27313c), 1.0f},
              [&](int a, int k) {
                  // Bends the screen round the front of the opening, t going from -1.35 to 1.35.
                  // The middle column stands furthest forward.
                  float t = (a * 2.0f / (n - 1) - 1) * 1.35f, z = hole.front - 0.22f + 0.24f * cos(t);
                  // Follows the tub's skin down from its top as the screen goes outwards; at the
                  // ends the angle is 0.83.
                  float y = e.tub.At(z).At(std::max(0.3f, 1.5708f - abs(t) * 0.55f)).y;
                  // The foot (k = 0) is sunk 0.03 into the skin so that no gap shows. The top edge
                  // is narrower, lies 0.10 further back, and is 0.11 high in the middle but only
                  // 0.05 at the ends.
                  return Vec3(sin(t) * (hole.w + 0.02f) * (k ? 0.9f : 1.0f),
                              y + (k ? 0.11f * cos(t * 0.8f) : -0.03f), z - (k ? 0.10f : 0));
              },
              {0, 0.5f, 1});
}
void AddFin(Body& b, const Era& e) { // the blade on the engine cover
    std::vector<Vec2> o;
    for (int k = 0; k <= 6; ++k) {
        float z = mix(-0.75f, -1.8f, k / 6.0f);
        // The upper edge starts on the cover and has its full height from k = 3, halfway along.
        o.push_back({z, e.cover.At(z).y1 + e.fin * smoothstep(0.0f, 0.5f, k / 6.0f)});
    }
    // The outline returns below the cover's top, which hides the joint.
    o.push_back({-1.8f, e.cover.At(-1.8f).y1 - 0.02f});
    o.push_back({-1.3f, e.cover.At(-1.3f).y1 - 0.03f});
    b.Plate(o, 0, 0.02f, Painted(COVER));
}
// Turning vanes ahead of the pods; the busiest era has small wings and chimneys as well.
void AddWinglets(Body& b, const Era& e) {
    const Finish wing = Painted(WING_REAR, 0.9f), plate = Painted(PLATE, 0.9f);
    for (float side : {1.0f, -1.0f}) {
        // The lean changes sign with the side, so both vanes tip outwards as they rise.
        b.Plate({{0.98f, 0.12f}, {0.98f, 0.30f}, {0.86f, 0.42f}, {0.56f, 0.44f}, {0.56f, 0.10f}},
                side * (e.tub.At(0.8f).w + 0.16f), 0.018f, plate, side * 0.25f);
        if (e.winglets < 2)
            continue;
        auto small = [&](float z, float y, float x, float half, float chord, float pitch) {
            // `half` is not mirrored, as t runs through both signs anyway; only the middle of the
            // wing changes sides.
            b.Wing(4, 2, wing, [&](float t) { return Rib{{side * x + t * half, y, z}, chord, pitch}; });
        };
        const float pod = e.pod.s[1].x, x = e.pod.s[0].x * side * 0.9f;
        small(-0.80f, 0.56f, pod + 0.12f, 0.17f, 0.24f, 0.35f);
        small(-0.62f, 0.80f, 0.24f, 0.14f, 0.16f, 0.15f);
        small(1.16f, 0.60f, 0.28f, 0.11f, 0.14f, 0.1f);
        b.Plate({{-0.80f, 0.34f}, {-0.80f, 0.52f}, {-0.86f, 0.60f}, {-1.04f, 0.64f}, {-1.04f, 0.36f}},
                side * (pod + 0.30f), 0.018f, plate);
        b.Loft({{{-0.25f, x, 0.055f, 0.42f, 0.62f, 3}, {-0.42f, x, 0.045f, 0.40f, 0.60f, 3}}}, 2, 8,
               Painted(POD), 0.04f, 0.04f);
    }
}
void AddHalo(Body& b, const Detail& d) {
    const Finish dark{Rgb(0x22252a), 0.8f};
    std::vector<Vec3> ring;
    for (int k = 0, n = d.far ? 8 : 18; k <= n; ++k) {
        // Less than half a turn each way from the front, so the ring stays open behind the driver.
        // At t = 2.2 the smoothstep is almost 1 and brings the ends down to about 0.68, from 1.03
        // at the front.
        float t = mix(-2.2f, 2.2f, k / float(n)), c = cos(t);
        ring.push_back(
            {sin(t) * 0.29f, 0.995f + 0.03f * c - 0.30f * smoothstep(-0.1f, -0.62f, c), 0.06f + 0.42f * c});
    }
    b.Tube(ring, {0.032f, 0.028f}, d.far ? 4 : 8, dark);
    // The pillar starts inside the front of the ring, so the two need no common points.
    b.Tube({{0, 1.01f, 0.47f}, {0, 0.86f, 0.61f}, {0, 0.64f, 0.74f}}, {0.020f, 0.034f}, d.far ? 3 : 6, dark);
}
} // namespace

void AddFittings(Body& b, const Era& e, const Detail& d) {
    AddMirrors(b, e, d);
    if (e.screen)
        AddScreen(b, e, d);
    b.ghost = d.far; // too small to see from afar, but all levels share one paint
    if (e.fin > 0)
        AddFin(b, e);
    if (e.winglets)
        AddWinglets(b, e);
    // Must be cleared before the halo, which would otherwise lose its triangles from afar.
    b.ghost = false;
    if (e.halo)
        AddHalo(b, d);
    if (e.engine)
        return;
    // Rests on the first section of the cover, so it follows the height of the era's body.
    float top = e.cover.s[0].y1; // a camera
    b.Loft({{{-0.30f, 0, 0.05f, top, top + 0.07f, 4}, {-0.42f, 0, 0.05f, top - 0.02f, top + 0.07f, 4}}}, 2, 6,
           {Rgb(0xffd21a), 0.7f});
}
} // namespace art
