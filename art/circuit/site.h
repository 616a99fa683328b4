// A circuit under construction: the lists that builders fill, and places beside the road.
#pragma once
#include "art/circuit/land.h"
#include "art/circuit/pen.h"
#include <deque>
#include <map>

namespace art {
int PitColour(int garage);

struct Grown { // a plant
    mat4 m;
    vec4 tint;
    Vec3 p;
    float r;
    int kind;
};
struct Grove { // plants of one cell; and all of them merged, for the distance
    Vec3 centre;
    float radius;
    int first, count;
    Mesh far, farther;
};
struct Seating {
    mat4 m;
    Vec3 p;
    int variant;
};
struct Lamplet {
    Vec3 p;
    float size;
    Vec3 colour;
    bool mast = false; // goes on and off with the lamps of the place
};

// Meshes by square cell, so that what is out of sight costs nothing.
struct Cells {
    float size;
    std::map<std::pair<int, int>, std::vector<Mesh>> cells{};
    Mesh& At(Vec3 p) {
        auto& v = cells[{int(floor(p.x / size)), int(floor(p.z / size))}];
        if (v.empty() || v.back().points.size() > 48000)
            v.emplace_back();
        return v.back();
    }
    std::vector<Mesh> Take() {
        std::vector<Mesh> out;
        for (auto& [place, meshes] : cells)
            for (Mesh& m : meshes) {
                m.Measure();
                out.push_back(std::move(m));
            }
        cells.clear();
        return out;
    }
};

// Floodlight on the ground.
class Lamps {
public:
    void Add(Vec3 foot);        // where the light of one falls
    float At(Vec3 place) const; // 0 to 1

private:
    static std::pair<int, int> Cell(Vec3 p) { return {int(floor(p.x / 50)), int(floor(p.z / 50))}; }
    std::map<std::pair<int, int>, std::vector<Vec3>> net;
};

struct Site {
    Circuit c;
    Theme th;
    Land land;
    std::vector<Mesh> ground, road, roadFar, backdrop, water;
    Cells big{110}, small{70}, aloft{400}, fences{110}, blades{40}; // aloft: too high to throw shadows
    std::vector<Grown> plants;
    std::deque<Grove> groves; // not moved while it grows: their meshes are large
    std::vector<Seating> crowd;
    std::vector<Lamplet> glows;
    Random rng{4711};

    explicit Site(Circuit circuit)
        : c(std::move(circuit)), th(ThemeOf(c.theme)), land(c, th), taken(std::size_t(Across() * Down())) {}

    Lamps lamps;
    // Does something stand within r metres? With `mark` something will.
    bool Busy(Vec3 p, float r, bool mark = false);

private:
    std::vector<uint8_t> taken; // squares of 5 m
    int Across() const { return land.nx * 2; }
    int Down() const { return land.ny * 2; }
};

// What all builders need at hand.
struct Builder {
    Site& site;
    const Circuit& c;
    const Theme& th;
    const Land& land;
    Random& rng;
    explicit Builder(Site& s) : site(s), c(s.c), th(s.th), land(s.land), rng(s.rng) {}

    // Boards stand in an order that only this circuit has: an odd step visits all sixteen.
    vec4 Advert(int n) const {
        const int own = int(c.name.size() + 3 * c.theme.size());
        return art::Advert(n * (2 * own + 1) + own);
    }
    float Lit(Vec3 p) const { return site.lamps.At(p); }
    bool Busy(Vec3 p, float r, bool mark = false) const { return site.Busy(p, r, mark); }
    int Pick(std::initializer_list<int> l) const { return l.begin()[rng.Bits() % l.size()]; }
    // Pens for what throws shadows from afar, for small things, and for what hangs in the sky.
    Pen SolidPen(const mat4& f) const { return {&site.big.At(Vec3(f[3])), f}; }
    Pen FinePen(const mat4& f) const { return {&site.small.At(Vec3(f[3])), f}; }
    Pen HighPen(const mat4& f) const { return {&site.aloft.At(Vec3(f[3])), f}; }
    mat4 Beside(float s, int side, float off, float up = 0) const { return c.Beside(s, side, off, up); }
    // A frame in the middle of the road that looks at those who arrive.
    mat4 Over(float s) const { return rotate(Beside(s, -1, 0), -1.5708f, {0, 1, 0}); }
};
} // namespace art
