// Driver and steering wheel. The gloves belong to the wheel and turn with it.
#include "art/car/parts.h"

namespace art {
void AddDriver(Body& dr, Body& st, const Era& e, const Detail& d) {
    Vec3 head(0, e.seat, -0.04f);
    dr.Surface(d.ball + 1, d.ball * 3 / 2 + 1, Painted(HELMET, 1, 1.9f), [&](int a, int k) {
        float u = a * 3.14159f / d.ball, v = k * 6.28318f / (d.ball * 3 / 2);
        Vec3 p(-sin(u) * sin(v), cos(u), -sin(u) * cos(v));
        // Only points in front and below the middle move: from y = -0.7 down, z grows by 16
        // percent. HelmetLevel in helmet.cpp repeats this formula and the head's place, so change
        // both together or the outer helmet will no longer fit.
        p.z += 0.16f * smoothstep(0.2f, -0.7f, p.y) * std::max(0.0f, p.z); // chin
        return head + p * HEAD;
    });
    Finish suit = Painted(SUIT, 0.2f, 0.6f);
    dr.Surface(d.ball / 2 + 1, d.ball + 1, suit, [&](int a, int k) {
        float u = a * 3.14159f / (d.ball / 2), v = k * 6.28318f / d.ball;
        return Vec3(0, e.seat - 0.27f, -0.04f) +
               Vec3(0.235f, 0.15f, 0.14f) * Vec3(-sin(u) * sin(v), cos(u), -sin(u) * cos(v));
    });
    for (float side : {1.0f, -1.0f}) {
        // Arms are in the car's space and reach for HANDS. The gloves below are in the wheel's own
        // space, which FormCar places at HANDS.
        dr.Tube({{side * 0.19f, e.seat - 0.22f, 0.0f},
                 {side * 0.225f, e.seat - 0.27f, 0.16f},
                 HANDS + Vec3(side * 0.15f, -0.02f, -0.03f)},
                {0.055f, 0.055f}, d.far ? 4 : 7, suit);
        st.Ball({side * 0.135f, 0.01f, -0.015f}, {0.050f, 0.058f, 0.055f}, std::max(4, d.ball / 2),
                {Rgb(0xf2f2ee), 0.2f});
    }
    std::vector<Vec3> ring;
    for (int k = 0; k < (d.far ? 6 : 14); ++k) {
        float t = k * 6.28318f / (d.far ? 6 : 14);
        // A power below 1 pushes the circle out towards a rectangle: 0.71 becomes 0.81. The sign
        // is taken apart because pow has no answer for a negative base with such a power.
        auto pw = [&](float v) { return (v < 0 ? -1 : 1) * pow(abs(v), e.pads ? 0.6f : 1.0f); };
        ring.push_back({pw(cos(t)) * 0.135f, pw(sin(t)) * (e.pads ? 0.085f : 0.125f), 0});
    }
    // The rim lies in the x-y plane, so `up` is z; the usual y would run along the bar at its
    // sides.
    st.Tube(ring, {0.017f, 0.017f}, d.bar, CARBON, true, {0, 0, 1});
    st.Block({0, 0, 0.005f}, {e.pads ? 0.085f : 0.11f, e.pads ? 0.055f : 0.014f, 0.014f}, CARBON);
    if (e.pads && !d.far)
        st.Block({0, 0.022f, -0.012f}, {0.045f, 0.022f, 0.004f}, {Rgb(0x59d0ff), 1});
}
} // namespace art
