// Descriptions from which shapes are made: finishes, cross-sections, profiles, openings, ribs of wings.
// Metres; x left, y up, z forward.
#pragma once
#include "art/kit/base.h"

namespace art {
struct Finish {
    u8vec4 colour{255, 255, 255, 255};
    float gloss = 0.5f; // 0 rubber .. 1 lacquer
    int zone = -1;      // 0 and up: the livery paints it
    float density = 1;  // texels a metre against the other painted surfaces
};

// Cross-section of a loft: a superellipse. e = 2 is an ellipse, 6 a box with round corners;
// m says at which part of the height the section is widest.
struct Section {
    float z, x, w, y0, y1, e = 3, m = 0.5f;
    Vec3 At(float angle) const { // 0 = left, pi/2 = top
        float c = cos(angle), s = sin(angle), mid = mix(y0, y1, m);
        auto pw = [&](float v) { return (v < 0 ? -1.0f : 1.0f) * pow(abs(v), 2 / e); };
        return {x + w * pw(c), mid + pw(s) * (s > 0 ? y1 - mid : mid - y0), z};
    }
    Section Scaled(float k) const {
        float h = (y1 - y0) * 0.5f, c = mix(y0, y1, 0.5f);
        return {z, x, w * k, c - h * k, c + h * k, e, m};
    }
};

// Sections in order of falling z; between them every value runs smoothly and without overshoot.
struct Profile {
    std::vector<Section> s;
    Section At(float z) const;
    float Front() const { return s.front().z; }
    float Back() const { return s.back().z; }
};

// A hole in the top of a loft: the cockpit.
struct Opening {
    float front, back, w;
    float Half(float z) const {
        float t = (z - (front + back) / 2) / ((front - back) / 2);
        return abs(t) >= 1 ? 0 : w * pow(1 - t * t * t * t, 0.25f);
    }
};

struct Rib { // one place along a wing: leading edge, chord, pitch (trailing edge up, radians)
    Vec3 lead;
    float chord, pitch;
};
} // namespace art
