// Trees, bushes and stones over the land, and grass along the road.
#include "art/circuit/builders.h"
#include "art/circuit/plants.h"
#include "art/circuit/site.h"
#include "art/kit/together.h"

namespace art {
namespace {
struct Growth : Builder {
    using Builder::Builder;

    void Trees() {
        const float cell = 100;
        for (int k = 0; k < plantKinds; ++k)
            for (int l = 0; l < 2; ++l)
                if (farShapes[l][k] = Grow(k, 2 + l); th.snow)
                    SnowOn(farShapes[l][k]);
        for (float z = 0; z < land.ny * Land::cell; z += cell)
            for (float x = 0; x < land.nx * Land::cell; x += cell) {
                Grove g{};
                g.first = int(plants.size());
                PlantCell(land.corner + Vec2(x, z), cell);
                g.count = int(plants.size()) - g.first;
                if (!g.count)
                    continue;
                for (int k = g.count - 1; k > 0;
                     --k) // shuffled: any first part of a grove is an even, thinner wood
                    std::swap(plants[g.first + k], plants[g.first + rng.Bits() % (k + 1)]);
                site.groves.push_back(std::move(g));
            }
        Together(int(site.groves.size()), [this](int k) {
            Grove& g = site.groves[k];
            g.far = Merge(g, 0);
            g.farther = Merge(g, 1);
            g.centre = g.far.centre;
            g.radius = g.far.radius;
            if (land.Free(g.centre.x, g.centre.z) > 290)
                g.far = {}; // never seen from nearer than 200 m
        });
    }
    void Grass() {
        if (th.mood == Mood::harbour || th.snow)
            return;
        const int tufts = th.mood == Mood::desert ? 2 : 9;
        for (std::size_t i = 0; i < c.spots.size(); ++i)
            for (int e = 0; e < 2; ++e) {
                if (c.pitSide == (e ? 1 : -1) && c.PitShare(i * Circuit::step) > 0)
                    continue;
                for (int k = 0; k < tufts; ++k)
                    PlantTuft(c.spots[i], e, k < 5);
            }
    }

private:
    std::vector<Grown>& plants = site.plants;
    Mesh farShapes[2][plantKinds];

    void PlantCell(Vec2 corner, float cell) {
        const float gap = th.mood == Mood::forest ? 7.2f : 8.5f;
        for (float b = 0; b < cell; b += gap)
            for (float a = 0; a < cell; a += gap) {
                float x = corner.x + a + rng.Between(0, gap * 0.8f),
                      z = corner.y + b + rng.Between(0, gap * 0.8f);
                float free = land.Free(x, z), luck = rng.Between(0, 1);
                if (free < 5.5f || z < land.quay + 14 || land.Flooded({x, 0, z}) ||
                    luck > Density(x, z, free))
                    continue;
                Vec3 p(x, land.At(x, z) - 0.15f, z);
                if (!Busy(p, 1.4f))
                    PlantOne(p, free);
            }
    }
    float Density(float x, float z, float free) const { // share of the places that get a plant
        float patch = clamp((Layered(x / 75, z / 75, 33, 2) - 0.36f) * 4.5f, 0.05f, 1.0f);
        float want = patch * th.trees * (free > 180 ? 0.42f : free < 45 ? 1.3f : 0.9f);
        return th.mood == Mood::harbour && free > 30 ? want * 0.35f : want;
    }
    struct Choice {
        int kind;
        Vec3 dark, light; // leaves lie in between
        float size = 1;
    };
    Choice ForestPlant(Vec3 p) {
        float t = rng.Between(0, 1);
        bool needles = Noise(p.x / 55, p.z / 55, 55) < 0.60f;
        int kind = t < 0.07f   ? stone
                   : t < 0.20f ? bush
                   : needles   ? (t < 0.80f  ? spruce
                                  : t < 0.9f ? pine
                                             : birch)
                               : (t < 0.5f    ? oak
                                  : t < 0.78f ? birch
                                              : spruce);
        if (kind == spruce)
            return {kind, {0.20f, 0.45f, 0.25f}, {0.33f, 0.56f, 0.27f}, rng.Between(0.85f, 1.5f)};
        if (kind == pine)
            return {kind, {0.28f, 0.50f, 0.24f}, {0.52f, 0.63f, 0.21f}};
        if (kind == birch)
            return {kind, {0.36f, 0.60f, 0.18f}, {0.92f, 0.74f, 0.20f}};
        bool autumn = kind == oak && rng.Between(0, 1) < 0.16f;
        return {kind, {0.36f, 0.60f, 0.18f}, autumn ? Vec3(0.95f, 0.48f, 0.16f) : Vec3(0.52f, 0.63f, 0.21f)};
    }
    Choice HarbourPlant(float free) {
        float t = rng.Between(0, 1);
        int kind = free < 14   ? (t < 0.62f ? palm : bush)
                   : t < 0.25f ? palm
                   : t < 0.5f  ? cypress
                   : t < 0.75f ? pine
                               : oak;
        bool flowers = kind == bush && rng.Between(0, 1) < 0.5f;
        return {kind, {0.30f, 0.52f, 0.20f}, flowers ? Vec3(0.92f, 0.32f, 0.56f) : Vec3(0.46f, 0.64f, 0.24f)};
    }
    Choice DesertPlant(float free) {
        float t = rng.Between(0, 1);
        int kind = t < 0.30f ? cactus : t < 0.62f ? scrub : t < 0.82f ? stone : free < 40 ? palm : bush;
        return {kind, {0.36f, 0.50f, 0.30f}, {0.56f, 0.60f, 0.34f}};
    }
    void PlantOne(Vec3 p, float free) {
        Choice q = th.mood == Mood::forest    ? ForestPlant(p)
                   : th.mood == Mood::harbour ? HarbourPlant(free)
                                              : DesertPlant(free);
        if (q.kind == stone) {
            Vec3 rock = Vec3(Rgb(th.rock)) / 255.0f;
            q.dark = rock * 0.85f;
            q.light = rock * 1.1f;
            q.size = rng.Between(0.5f, 1.6f);
        } else if (th.turned > 0) {
            const bool needles = q.kind == spruce || q.kind == pine;
            const float turned = needles && !th.snow ? 0 : th.turned;
            q.dark = mix(q.dark, th.leaves, turned * (th.snow ? 0.35f : 0.8f));
            q.light = mix(q.light, th.leaves * (th.snow ? 1.0f : 1.05f), turned);
        }
        float size = q.size * rng.Between(0.8f, 1.25f) * (q.kind == oak || q.kind == bush ? 1.1f : 1),
              t = rng.Between(0, 1);
        mat4 m = rotate(translate(mat4(1), p), rng.Between(0, 6.28f), {0, 1, 0});
        plants.push_back({scale(m, Vec3(size, size * rng.Between(0.9f, 1.2f), size)),
                          vec4(mix(q.dark, q.light, t * t), Lit(p)), p + Vec3(0, 4 * size, 0), 7 * size,
                          q.kind});
    }
    // All plants of a grove in one mesh, for the distance. level 1 leaves out what is low.
    Mesh Merge(const Grove& g, int level) const {
        Mesh all;
        std::size_t points = 0, corners = 0;
        const auto low = [&](const Grown& t) { return level && (t.kind == bush || t.kind == scrub); };
        for (int k = g.first; k < g.first + g.count; ++k) {
            const Mesh& shape = farShapes[level][plants[k].kind];
            points += low(plants[k]) ? 0 : shape.points.size();
            corners += low(plants[k]) ? 0 : shape.corners.size();
        }
        all.points.reserve(std::min<std::size_t>(points, 65000));
        all.corners.reserve(corners);
        for (int k = g.first; k < g.first + g.count; ++k) {
            const Grown& t = plants[k];
            const Mesh& shape = farShapes[level][t.kind];
            std::size_t first = all.points.size();
            if (first + shape.points.size() > 65000)
                break;
            if (low(t))
                continue;
            mat3 turn(t.m);
            for (const MeshPoint& v : shape.points) {
                Vec3 colour = Vec3(v.colour) * (v.colour.a > 127 ? Vec3(t.tint) : Vec3(1));
                all.points.push_back({Vec3(t.m * vec4(v.at, 1)),
                                      PackNormal(turn * Vec3(v.normal)),
                                      u8vec4(u8vec3(min(colour, Vec3(255))), 255),
                                      {t.tint.w, 0}});
            }
            for (uint16_t i : shape.corners)
                all.corners.push_back(uint32_t(first + i));
        }
        all.Measure();
        return all;
    }
    void PlantTuft(const Spot& q, int e, bool before) { // before or behind the barrier
        const bool dry = th.mood == Mood::desert;
        float x = q.rail[e] + (before ? rng.Between(-2.6f, 0.2f) : rng.Between(0.3f, 4.5f));
        if (x < q.rail[e] - q.zone[e][2] + 0.4f || x > q.room[e] - 1)
            return;
        Vec3 p = Circuit::Across(q, e ? x : -x);
        if ((Busy(p, 0.1f) && x > q.rail[e] + 0.8f) || (q.shore[e] > 0 && !before))
            return;
        p += q.t * rng.Between(-1, 1);
        u8vec4 colour = Shade(land.Colour(p.x, p.z, 0, p.y), rng.Between(0.9f, 1.25f));
        if (!dry && rng.Between(0, 1) < 0.05f)
            colour = Rgb(Pick({0xfff0a0, 0xf4f4ff, 0xf08ab0})); // flowers
        float high = dry ? rng.Between(0.3f, 0.6f) : rng.Between(0.22f, 0.5f) * (before ? 1.0f : 1.5f);
        Tuft(site.blades.At(p), p, high, colour, Lit(p), rng);
    }
};
} // namespace

void GrowTrees(Site& site) {
    Growth(site).Trees();
}
void GrowGrass(Site& site) {
    Growth(site).Grass();
}
} // namespace art
