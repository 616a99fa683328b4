// The body of an open-wheel car: tub, cover, pods, floor, engine, tail, arms.
#include "art/car/parts.h"

namespace art {
// Tub with the cockpit, engine cover, side pods, floor.
void AddHull(Body& b, const Era& e, const Detail& d) {
    const Finish cover = Painted(COVER), pod = Painted(POD);
    Opening hole = CockpitOf(e);
    // Skin and inner wall must get the same tub and opening, or their edges come apart.
    b.Loft(e.tub, d.along, d.around, Painted(NOSE), 0.09f, 0.02f, &hole);
    // A pad of 0 makes Cockpit leave out the edge, so only the finest level has it.
    b.Cockpit(e.tub, hole, 0.34f, d.far ? 6 : 12, DARK, d.fine ? e.pads ? 0.030f : 0.018f : 0, CARBON);
    // Without an engine on show the nose is 0, which leaves the front open for the intake that
    // follows.
    b.Loft(e.cover, d.along * 2 / 3, d.around * 2 / 3, cover, e.engine ? 0.05f : 0, 0.03f);
    if (!e.engine)
        b.Intake(e.cover.At(e.cover.Front()), d.around * 2 / 3, 1, 0.16f, cover, 0.80f);
    for (float side : {1.0f, -1.0f}) {
        Profile p = e.pod;
        // Only the middle of each section changes sides, in a copy; the era's own pod stays as it
        // is.
        for (auto& q : p.s)
            q.x *= side;
        b.Loft(p, d.along * 2 / 3, d.around * 2 / 3, pod, 0, 0.02f);
        b.Intake(p.At(p.Front()), d.around * 2 / 3, 1, 0.2f, pod, 0.84f);
    }
    // The floor stands 0.03 out from the pod's second section, and narrows to the width of FloorOf
    // at the back.
    float edge = e.pod.s[1].x + e.pod.s[1].w + 0.03f, rear = FloorOf(e);
    for (float side : {1.0f, -1.0f})
        b.Surface(6, 2, CARBON,
                  [&](int a, int k) {
                      // Outer edge from front to back, as (x, z). Six points, to match the 6 given
                      // to Surface; the second row lies on the middle line.
                      const Vec2 o[] = {{0.30f, 0.70f},        {edge, 0.40f}, {edge, -0.6f},
                                        {edge - 0.05f, -1.0f}, {rear, -1.2f}, {rear, e.rear.z - 0.35f}};
                      return Vec3(k ? 0 : side * o[a].x, 0.066f, o[a].y);
                  },
                  {0, 1, 0});
    b.Block({0, 0.05f, -0.2f}, {rear, 0.016f, 1.5f}, DARK);
}

// Where no cover hides it.
void AddEngine(Body& b, const Detail& d) {
    b.Block({0, 0.34f, -1.15f}, {0.17f, 0.17f, 0.22f}, {Rgb(0x5a5f66), 0.5f});
    for (float side : {1.0f, -1.0f}) {
        b.Block({side * 0.16f, 0.50f, -1.15f}, {0.07f, 0.05f, 0.22f}, {Rgb(0xb3281f), 0.6f});
        // Four pipes at z from -0.98 to -1.31, within the length of the engine block, which ends
        // at -1.37. They have no paint, so they can go from afar.
        for (int k = 0; k < (d.far ? 0 : 4); ++k) {
            float z = -0.98f - k * 0.11f;
            b.Tube({{side * 0.10f, 0.50f, z}, {side * 0.06f, 0.66f, z}}, {0.035f, 0.035f}, d.bar, METAL);
        }
        std::vector<Vec3> exhaust{{side * 0.22f, 0.40f, -1.05f},
                                  {side * 0.30f, 0.34f, -1.3f},
                                  {side * 0.20f, 0.30f, -1.62f},
                                  {side * 0.16f, 0.32f, -1.84f}};
        b.Tube(exhaust, {0.045f, 0.045f}, std::max(4, d.bar), {Rgb(0x8d7a66), 0.6f});
    }
    std::vector<Vec3> hoop{{0.22f, 0.60f, -0.46f},  {0.20f, 1.02f, -0.46f},  {0.11f, 1.11f, -0.46f},
                           {-0.11f, 1.11f, -0.46f}, {-0.20f, 1.02f, -0.46f}, {-0.22f, 0.60f, -0.46f}};
    // The hoop stands in a plane of constant z, so `up` is z, across the path all the way.
    b.Tube(hoop, {0.026f, 0.026f}, d.bar, METAL, false, {0, 0, 1});
}
// Gearbox, diffuser, rain light.
void AddTail(Body& b, const Era& e, const Detail& d) {
    const float tail = TailOf(e), wide = FloorOf(e);
    Profile box{{{-1.0f, 0, 0.19f, 0.14f, 0.48f, 4},
                 {e.rear.z - 0.1f, 0, 0.17f, 0.17f, 0.45f, 4},
                 {tail, 0, 0.11f, 0.22f, 0.42f, 4}}};
    b.Loft(box, 4, std::max(6, d.around / 2), {Rgb(0x3a3f46), 0.6f}, 0, 0.03f);
    // A sheet shows one face only, so the same one is made twice with opposite facings.
    for (float seen : {1.0f, -1.0f}) // from behind, and over the wing
        b.Surface(4, 7, CARBON,
                  [&](int a, int k) {
                      // Rises with the square of the way back, and less towards the sides: at the
                      // end it is 0.31 high in the middle and 0.235 at the edges.
                      float t = a / 3.0f, x = k / 3.0f - 1, up = 0.25f * t * t * (1 - 0.3f * x * x * x * x);
                      return Vec3(x * wide, 0.06f + up, mix(e.rear.z + 0.25f, tail - 0.10f, t));
                  },
                  {0, -0.3f * seen, -seen});
    for (int k = -1; k <= 1 && !d.far; ++k)
        b.Plate({{tail + 0.20f, 0.09f}, {tail + 0.12f, 0.18f}, {tail - 0.09f, 0.29f}, {tail - 0.09f, 0.19f}},
                k * wide * 0.5f, 0.016f, CARBON);
    b.Block({0, 0.36f, tail - 0.045f}, {0.085f, 0.060f, 0.02f}, {Rgb(0x15161a), 0.6f});
    // Reaches 0.01 further back than its housing, so that it is not buried in it.
    b.Block({0, 0.36f, tail - 0.055f}, {0.070f, 0.045f, 0.02f}, {Rgb(0xff2018), 2});
}

// Wishbones and push rods.
void AddArms(Body& b, const Era& e, const Detail& d) {
    for (int ax = 0; ax < 2; ++ax) {
        const Axle& a = ax ? e.rear : e.front;
        // Inside the tyre, as its inner side is at half the width: with a width of 0.3 the arm
        // ends 0.024 within.
        float hub = a.x - a.width * 0.42f;
        for (float side : {1.0f, -1.0f}) {
            auto chassis = [&](float z, float t) {
                // The rear arms use a fixed section in place of the tub's. `t` goes from its
                // bottom at 0 to its top at 1, and 0.86 of the half width puts the joint under the
                // skin.
                Section q = ax ? Section{z, 0, 0.14f, 0.12f, 0.46f} : e.tub.At(z);
                return Vec3(side * q.w * 0.86f, mix(q.y0, q.y1, t), z);
            };
            for (int up = 0; up < 2; ++up) {
                // The upper and lower arms end 0.13 above and below the wheel's middle.
                Vec3 h(side * hub, a.radius + (up ? 0.13f : -0.13f), a.z);
                if (ax) // one broad blade keeps the back of the car calm
                    b.Tube({chassis(a.z + 0.06f, up ? 0.80f : 0.2f), h}, {0.085f, 0.016f}, d.far ? 3 : 6,
                           CARBON);
                else
                    for (float dz : {0.26f, -0.22f})
                        b.Tube({chassis(a.z + dz, up ? 0.78f : 0.2f), h}, {0.026f, 0.014f}, d.far ? 3 : 4,
                               CARBON);
            }
            if (!d.far && !ax)
                b.Tube({chassis(a.z + 0.03f, 0.9f), Vec3(side * hub, a.radius - 0.1f, a.z)}, {0.014f, 0.014f},
                       3, CARBON);
        }
    }
}
} // namespace art
