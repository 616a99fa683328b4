// The road and what lies flat beside it: kerbs, run-off, gravel, grass, painted lines.
#include "art/circuit/builders.h"
#include "art/circuit/site.h"
#include "art/kit/together.h"

namespace art {
namespace {
struct Road : Builder {
    Road(Site& to, const std::vector<Circuit::Puddle>& low) : Builder(to), puddles(low) {}

    Mesh Ribbon(int first, int n, bool simple) {
        m = {};
        from = first;
        count = n;
        far = simple;
        by = far ? 5 : 1;
        asphalt();
        for (int e = 0; e < 2; ++e) {
            RunOff(e);
            Verge(e);
            Kerbs(e);
        }
        if (!far)
            Markings();
        m.Measure();
        return std::move(m);
    }

private:
    // The part under construction.
    Mesh m;
    int from, count, by; // samples: first, how many, and how many for one face
    const std::vector<Circuit::Puddle>& puddles;
    bool far;

    using Offset = std::function<float(const Spot&)>;          // metres right of the middle
    using Colour = std::function<u8vec4(int sample, float x)>; // alpha: 0 stone, 1 grass

    static u8vec4 Stone(int colour, float k = 1) { return Shade(Rgb(colour, 0), k); }

    // How surely water stands there after rain, 0 to 1.
    float Water(int i, float x) const {
        for (const Circuit::Puddle& low : puddles) {
            const float along = (i - low.spot) * Circuit::step / Circuit::puddleLength,
                        across = (x - low.x) / Circuit::puddleWidth;
            if (const float depth = 1 - along * along - across * across; depth > 0)
                return depth;
        }
        return 0;
    }

    // A strip between two offsets, the smaller one first.
    void Strip(const Offset& a, const Offset& b, int cols, const Colour& colour, float gloss, float up) {
        std::size_t first = m.points.size();
        int rows = 0;
        for (int k = 0;; k = std::min(count, k + by), ++rows) {
            const Spot& q = c.SpotAt(from + k);
            float xa = a(q), xb = b(q);
            for (int j = 0; j <= cols; ++j) {
                float x = mix(xa, xb, float(j) / cols);
                Vec3 p = Circuit::Across(q, x, up);
                Vec3 n = abs(x) < q.w + 1 ? cross(q.r, q.t) : Vec3(0, 1, 0);
                m.points.push_back(
                    {p, PackNormal(n, gloss), colour(from + k, x), {Lit(p), Water(from + k, x)}});
            }
            if (k == count)
                break;
        }
        for (int r = 0; r < rows; ++r)
            for (int j = 0; j < cols; ++j) {
                int q = int(first) + r * (cols + 1) + j, u = q + cols + 1;
                for (int k : {q, q + 1, u + 1, q, u + 1, u})
                    m.corners.push_back(uint32_t(k));
            }
    }
    // The same on one side of the road, from the inner to the outer offset.
    void Side(int e, const Offset& in, const Offset& out, int cols, const Colour& colour, float gloss,
              float up) {
        if (e)
            return Strip(in, out, cols, colour, gloss, up);
        Strip([&](auto& q) { return -out(q); }, [&](auto& q) { return -in(q); }, cols, colour, gloss, up);
    }
    // Outer edge of the first `zones` of asphalt, gravel and grass.
    static Offset Edge(int e, int zones) {
        return [=](const Spot& q) {
            float x = q.w + std::max(0.3f, q.kerb[e]);
            for (int k = 0; k < zones; ++k)
                x += q.zone[e][k];
            return x;
        };
    }

    // Darker where everybody drives, with patches of newer asphalt.
    float Wear(int i, float x) const {
        float e = x - c.SpotAt(i).line, tracks = (abs(e) - 1) * (abs(e) - 1);
        float k = 1 - 0.20f * exp(-e * e / 4.4f) - 0.10f * exp(-tracks * 5) +
                  0.10f * (Noise(i * 0.11f, x * 0.5f + 50, 4) - 0.5f);
        return i / 37 * 7 % 5 == 0 ? k * 0.93f : k;
    }
    void asphalt() {
        auto colour = [&](int i, float x) { return Stone(th.road, Wear(i, x)); };
        Strip([](auto& q) { return -q.w; }, [](auto& q) { return q.w; }, far ? 4 : 12, colour, 0.5f, 0);
        for (int j = 0; j < 6 && !far; ++j)
            TyreMark(j);
        for (int j = 0; j < Streaks && !far; ++j)
            Streak(j);
    }
    // Worn and mended along the way: what rushes past below a fast car.
    static constexpr int Streaks = 11;
    void Streak(int j) {
        const float place = (j + 0.5f + 0.7f * (Noise(j * 7.3f, 3, 31) - 0.5f)) / Streaks * 2 - 1,
                    wide = 0.06f + 0.09f * Noise(j * 3.1f, 9, 32);
        auto colour = [&](int i, float x) { // 6 to 14 m long, with as much between them
            const float seen = clamp((Noise(i * 0.31f, j * 5.0f, 33) - 0.5f) * 7, -1.0f, 1.0f);
            return Stone(th.road, Wear(i, x) * (1 + seen * (seen > 0 ? 0.20f : 0.16f)));
        };
        Strip([=](auto& q) { return place * (q.w - 0.7f) - wide; },
              [=](auto& q) { return place * (q.w - 0.7f) + wide; }, 1, colour, 0.5f, 0.005f);
    }
    void TyreMark(int j) { // along the racing line, darkest where cars brake
        float o = (j % 2 ? 0.78f : -0.78f) + (j / 2 - 1) * 0.95f;
        auto colour = [&](int i, float x) {
            float brake = abs(c.SpotAt(i + 25).k) + abs(c.SpotAt(i).k) * 0.7f;
            float dark = (Noise(i * 0.045f, j * 3.0f, 21) - 0.36f) * 1.5f;
            return Stone(th.road, Wear(i, x) * (1 - clamp(dark, 0.0f, 0.10f + std::min(0.22f, brake * 12))));
        };
        Strip([=](auto& q) { return q.line + o - 0.13f; }, [=](auto& q) { return q.line + o + 0.13f; }, 1,
              colour, 0.5f, 0.007f);
    }
    void RunOff(int e) {
        auto white = [](int, float) { return Stone(0xf6f6f2); };
        auto base = [&](int, float) { return Stone(th.runoff, 0.92f); };
        auto asphalt = [&](int i, float x) { return Stone(th.runoff, 0.95f + 0.1f * Noise(i * 0.2f, x, 8)); };
        auto band = [&](int, float) { return Stone(th.accent); };
        auto raked = [&](int i, float x) {
            return Shade(Rgb(th.gravel, 0.5f),
                         (i & 1 ? 0.93f : 1.04f) + 0.12f * (Noise(i * 0.6f, x * 0.9f, 6) - 0.5f));
        };
        Side(
            e, [](auto& q) { return q.w - 0.36f; }, [](auto& q) { return q.w - 0.12f; }, 1, white, 0.3f,
            0.013f);
        // reaches below its neighbours, or the sky shows in the gap
        Side(
            e, [](auto& q) { return q.w - 0.1f; }, [&](auto& q) { return Edge(e, 0)(q) + 0.15f; }, 1, base,
            0.3f, -0.005f);
        Side(e, Edge(e, 0), Edge(e, 1), far ? 1 : 3, asphalt, 0.35f, 0);
        auto behindKerb = [&](auto& q) { return Edge(e, 0)(q) + std::min(q.kerb[e] * 0.9f, q.zone[e][0]); };
        if (!far)
            Side(e, Edge(e, 0), behindKerb, 1, band, 0.3f, 0.012f);
        Side(e, Edge(e, 1), Edge(e, 2), far ? 1 : 4, raked, 0, 0);
    }
    void Verge(int e) {
        const bool paved = th.mood == Mood::harbour, mown = th.mood == Mood::forest && !th.snow;
        auto lawn = [&](int i, float x) {
            if (paved)
                return Stone(0xa9a49a, 0.92f + 0.12f * (i / 2 & 1));
            Vec3 p = Circuit::Across(c.SpotAt(i), x);
            u8vec4 g = land.Colour(p.x, p.z, 0, p.y);
            return mown ? Shade(g, i / 4 & 1 ? 1.16f : 0.90f) : g;
        };
        auto behind = [&](int i, float x) {
            Vec3 p = Circuit::Across(c.SpotAt(i), x);
            return paved ? Stone(0xb4aea2) : land.Colour(p.x, p.z, 0, p.y);
        };
        Side(e, Edge(e, 2), Edge(e, 3), far ? 1 : 3, lawn, 0.1f, 0);
        std::size_t first = m.points.size();
        auto end = [e](auto& q) {
            const float bank = mix(9.0f, 1.0f, q.shore[e]); // steep where water begins
            return std::min(q.rail[e] + bank, std::max(q.rail[e] + 0.5f, q.room[e]));
        };
        Side(e, Edge(e, 3), end, 3, behind, 0.1f, 0);
        Dive(e, first);
    }
    // Behind the barrier the ground leaves the road's plane and goes under the land.
    void Dive(int e, std::size_t first) {
        for (std::size_t k = first; k < m.points.size(); ++k) {
            int row = int(k - first) / 4, col = int(k - first) % 4, out = e ? col : 3 - col;
            if (out < 2)
                continue;
            Vec3& p = m.points[k].at;
            float g = land.At(p.x, p.z);
            bool squeezed = c.SpotAt(from + std::min(count, row * by)).room[e] < 30;
            if (out == 2)
                p.y = squeezed ? p.y : mix(p.y, std::max(g, p.y - 1), 0.4f);
            else
                p.y = squeezed ? std::min(p.y, g + 1.2f) - 0.1f : std::min(g, p.y + 1.5f) - 0.9f;
        }
    }
    // A chunky wedge in two colours.
    void Kerbs(int e) {
        const float sd = e ? 1.0f : -1.0f, out[] = {0, 0.42f, 0.85f, 1}, up[] = {0.004f, 0.085f, 0.10f, 0};
        auto P = [&](const Spot& q, int j) {
            return Circuit::Across(q, sd * (q.w - 0.02f + q.kerb[e] * out[j]),
                                   up[j] * std::min(1.0f, q.kerb[e]));
        };
        for (int k = 0; k < count; k += by) {
            const Spot &a = c.SpotAt(from + k), &b = c.SpotAt(from + k + std::min(by, count - k));
            if (a.kerb[e] < 0.15f && b.kerb[e] < 0.15f)
                continue;
            vec4 both = vec4(Rgb(th.kerb[0], 0)) + vec4(Rgb(th.kerb[1], 0));
            u8vec4 colour = far ? u8vec4(both * 0.5f) : Rgb(th.kerb[(from + k) & 1], 0);
            for (int j = 0; j < 3; ++j)
                if (e)
                    Face(P(a, j), P(a, j + 1), P(b, j + 1), P(b, j), colour, 0.25f);
                else
                    Face(P(a, j + 1), P(a, j), P(b, j), P(b, j + 1), colour, 0.25f);
        }
    }
    void Face(Vec3 a, Vec3 b, Vec3 d, Vec3 f, u8vec4 colour, float gloss) {
        std::size_t first = m.points.size();
        AddQuad(m, a, b, d, f, colour, gloss);
        for (std::size_t k = first; k < m.points.size(); ++k)
            m.points[k].texture = {Lit(m.points[k].at), 0};
    }

    // A painted rectangle: s metres along and x across, its length and width.
    void Mark(float s, float x, float l, float w, int colour) {
        if (s < 0)
            s += c.length;
        int i = int(s / Circuit::step);
        if (i < from || i >= from + count)
            return;
        auto P = [&](float a, float b) { return Circuit::Across(c.At(a), b, 0.016f); };
        Face(P(s, x), P(s, x + w), P(s + l, x + w), P(s + l, x), Rgb(colour, 0), 0.3f);
    }
    void Markings() {
        StartLine();
        Grid();
        if (c.pitSide)
            PitLane();
    }
    void StartLine() {
        float w = c.spots[0].w - 0.4f;
        for (int k = 0; k < 28; ++k)
            for (int r = 0; r < 3; ++r)
                Mark(0.2f + r * 0.55f, -w + k * w / 14, 0.55f, w / 14, (k + r) & 1 ? 0x16171a : 0xf6f6f6);
    }
    void Grid() { // two rows of ten, 8 m apart
        for (int k = 0; k < 20; ++k) {
            float s = -7.0f - k * 8, x = k & 1 ? 1.6f : -4.2f;
            Mark(s, x, 0.22f, 2.6f, 0xf6f6f6);
            Mark(s - 1.2f, x, 1.2f, 0.18f, 0xf6f6f6);
            Mark(s - 1.2f, x + 2.42f, 1.2f, 0.18f, 0xf6f6f6);
            Mark(s + 0.5f, x + 1.1f, 0.35f, 0.4f, k ? 0xf6f6f6 : 0xffd020);
        }
    }
    void PitLane() {
        float inner = c.spots[0].w + 4;
        auto beside = [&](float s, float x, float l, float w, int colour) {
            x += inner;
            Mark(s, c.pitSide > 0 ? x : -x - w, l, w, colour);
        };
        for (float s = c.pitFrom + 76; s < c.pitTo - 80; s += 4) {
            beside(s, 5.0f, 4, 0.18f, 0xf6f6f6); // between fast lane and boxes
            beside(s, 0.25f, 4, 0.2f, 0x2f80ff);
        }
        for (int k = 0; k < c.boxes; ++k) {
            float s = c.PitBoxAt(k) - Circuit::pitBox / 2;
            beside(s + 0.7f, 6.2f, 0.2f, 4.2f, 0xffd020);
            beside(s + 6.9f, 6.2f, 0.2f, 4.2f, 0xffd020);
            beside(s + 0.7f, 6.2f, 6.4f, 0.2f, 0xffd020);
            beside(s + 0.7f, 10.3f, 6.4f, 0.2f, 0xffd020);
            beside(s + 1.2f, 11.2f, 5.4f, 2.2f, PitColour(k));
        }
    }
};
} // namespace

void BuildRoad(Site& site) {
    constexpr int Part = 50; // samples in one mesh
    const int all = int(site.c.spots.size()), parts = (all + Part - 1) / Part;
    const std::vector<Circuit::Puddle> puddles = site.c.Puddles();
    site.road.resize(std::size_t(parts));
    site.roadFar.resize(std::size_t(parts));
    Together(parts, [&](int k) {
        const int first = k * Part, count = std::min(Part, all - first);
        site.road[k] = Road(site, puddles).Ribbon(first, count, false);
        site.roadFar[k] = Road(site, puddles).Ribbon(first, count, true);
    });
}
} // namespace art
