// Five eras of open-wheel cars, a row of figures each.
#pragma once
#include "art/car/body.h"

namespace art {
struct WingShape {
    float span, chord, z, y; // half span; leading edge in the middle of the wing
    int elements;
    float pitch, step, flap; // radians for the first, more for each one behind it; chord of those
    float sweep = 0, rise = 0, dip = 0, taper = 0; // rise: tips up; dip: middle down
    float plateLow, plateAbove; // end plates: lower edge, and how far they stand over the wing
    // Each element starts just over the trailing edge of the one before.
    Rib RibAt(int element, float s) const {
        float a = abs(s), in = 1 - a * a, c = chord * (1 - taper * a), p = pitch;
        Vec3 lead(s * span, y + rise * a * a * a - dip * in * in, z - sweep * a * a);
        for (int k = 0; k < element; ++k) {
            lead += Vec3(0, sin(p), -cos(p)) * c + Vec3(0, 0.020f, 0.028f);
            p += step;
            c = chord * flap * (1 - taper * a);
        }
        return {lead, c, p};
    }
    Vec3 Trail(int element, float s) const {
        Rib r = RibAt(element, s);
        return r.lead + Vec3(0, sin(r.pitch), -cos(r.pitch)) * r.chord;
    }
    vec4 Plate() const { // front z, back z, low y, high y
        Vec3 t = Trail(elements - 1, 1);
        return {z - sweep + 0.04f, t.z - 0.03f, plateLow, std::max(t.y, y + rise) + plateAbove};
    }
};
struct Axle {
    float z, x, radius, width; // x: middle of the tyre
};
struct Era {
    const char* name;
    Axle front, rear;
    float rim; // part of the tyre's radius
    int grooves = 0, spokes;
    bool covers = false, engine = false, screen = false, halo = false, pads = false;
    float fin = 0;    // height of the blade on the engine cover
    int winglets = 0; // small wings on body and side pods
    WingShape frontWing, rearWing;
    float seat; // height of the helmet's middle
    Profile tub, cover, pod;
};

// In the order of time.
const std::vector<Era>& Eras();

// Each era has three body shells: "eighties", which all teams drive, "eighties.1" and "eighties.2".
struct Shell {
    std::string name;
    Era shape;
};
const std::vector<Shell>& Shells();
} // namespace art
