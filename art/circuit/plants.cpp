// Plants and stones: solid shapes, no see-through cards. Corners with alpha 255 take the tint of their
// instance.
#include "art/circuit/plants.h"
#include "art/kit/noise.h"

namespace art {
namespace {

// level: 0 close by, 1 near, 2 in a grove, 3 in a far grove.
struct Grower {
    int level;
    Random rng;
    Mesh m{};
    const u8vec4 green{255}, bark = Rgb(0x6b4a33, 0);

    int By(int close, int near, int grove) const {
        return level == 0 ? close : level == 1 ? near : level == 2 ? grove : std::max(1, std::min(grove, 3));
    }
    // A rough ball, darker below.
    void Blob(Vec3 c, Vec3 size, int around, int high, u8vec4 colour, float rough, float dark = 0.5f) {
        std::size_t first = m.points.size();
        int seed = int(rng.Bits() & 1023);
        AddPatch(m, high + 1, around + 1, [&](int a, int b) {
            b %= around;
            float v = a * 3.14159f / high, u = (b + (a & 1 ? 0.5f : 0)) * 6.28318f / around;
            Vec3 d(sin(v) * cos(u), cos(v), sin(v) * sin(u));
            float k = 1 + rough * (Hash(a, a == 0 || a == high ? 0 : b, seed) * 2 - 1);
            float light =
                mix(dark, 1.0f, smoothstep(-0.9f, 0.8f, d.y)) * (0.9f + 0.2f * Hash(b, a, seed + 1));
            return PatchPoint{c + d * size * k, {}, Shade(colour, light)};
        });
        for (std::size_t i = first; i < m.points.size(); ++i) { // rounder light than the shape has
            Vec3 n = normalize(Vec3(m.points[i].normal)), out = normalize((m.points[i].at - c) / size);
            m.points[i].normal = PackNormal((dot(n, out) < 0 ? -n : n) + out * 0.8f + Vec3(0, 0.15f, 0));
        }
    }
    void Stem(Vec3 low, Vec3 high, float lowWide, float highWide, u8vec4 colour) {
        int n = level == 0 ? 6 : 3;
        Vec3 x = normalize(cross(high - low, Vec3(0.3f, 0.1f, 1))), y = normalize(cross(high - low, x));
        std::size_t first = m.points.size();
        AddPatch(m, 2, n + 1, [&](int k, int j) {
            float t = j * 6.28318f / n;
            return PatchPoint{
                (k ? high : low) + (x * cos(t) + y * sin(t)) * (k ? highWide : lowWide), {}, colour};
        });
        for (std::size_t i = first; i < m.points.size(); ++i)
            m.points[i].normal = PackNormal(m.points[i].at - (i <= first + n ? low : high));
    }
    // Hanging branches: a cone with a jagged hem.
    void Skirt(float low, float high, float wide, int n, float light) {
        uint16_t first = uint32_t(m.points.size());
        float turn = rng.Between(0, 6.28f);
        m.points.push_back({{0, high, 0}, PackNormal({0, 1, 0}), Shade(green, light * 0.80f), {0, 0}});
        for (int k = 0; k <= n; ++k) {
            int j = k % n;
            bool tip = level > 2 || !(j & 1);
            float a = turn + j * 6.28318f / n,
                  r = wide * (tip ? 1.0f : 0.62f) * (0.90f + 0.2f * Hash(j, int(low * 9), 3));
            Vec3 p(cos(a) * r, low + (tip ? 0 : 0.30f * (high - low)), sin(a) * r);
            u8vec4 c = Shade(green, light * (tip ? 1.12f : 0.55f));
            m.points.push_back({p, PackNormal(Vec3(p.x, wide * 0.75f, p.z)), c, {0, 0}});
        }
        for (int k = 0; k < n; ++k)
            for (int j : {0, k + 2, k + 1})
                m.corners.push_back(uint32_t(first + j));
    }
    void Frond(Vec3 from, float angle, float reach, float drop) {
        int n = level == 0 ? 5 : 3;
        Vec3 d(cos(angle), 0, sin(angle)), side(-d.z, 0, d.x);
        AddPatch(m, n + 1, 3, [&](int i, int j) {
            float t = float(i) / n, wide = (0.10f + 0.62f * sin(3.14f * std::min(1.0f, t * 0.82f + 0.15f))) *
                                           (i == n ? 0.15f : 1);
            Vec3 p = from + d * (reach * t) + Vec3(0, reach * (0.34f * t - drop * t * t), 0);
            p += side * (wide * (j - 1)) - Vec3(0, abs(j - 1) * wide * 0.55f, 0);
            return PatchPoint{p, {}, Shade(green, (j == 1 ? 0.62f : 1.05f) * (0.7f + 0.4f * t))};
        });
    }

    void GrowSpruce() {
        if (level < 2)
            Stem({0, -0.5f, 0}, {0, 2.2f, 0}, 0.30f, 0.22f, bark);
        const float top = 11.5f, overlap = level == 3 ? 2.1f : level == 2 ? 1.4f : 1;
        int tiers = level == 3 ? 2 : By(8, 6, 4);
        for (int l = 0; l < tiers; ++l) { // each tier wide and short, so that its hem shows
            float t = float(l) / tiers, low = mix(1.0f, top * 0.88f, t),
                  high = low + mix(3.9f, 1.6f, t) * overlap;
            Skirt(low, l == tiers - 1 ? top : std::min(top, high), mix(3.0f, 0.62f, pow(t, 0.9f)),
                  level == 3 ? 4 : By(14, 10, 6), 0.58f + 0.46f * t);
        }
    }
    void GrowPine() { // a high bare trunk with clouds of needles
        Stem({0, -0.5f, 0}, {0.3f, 8.6f, 0.1f}, 0.30f, 0.16f, Rgb(0x8a5538, 0));
        const vec4 b[] = {{0.2f, 9.2f, 0, 2.3f},
                          {-1.3f, 7.6f, 0.5f, 1.5f},
                          {1.5f, 7.9f, -0.6f, 1.6f},
                          {0.1f, 8.2f, 1.5f, 1.4f}};
        for (int k = 0; k < By(4, 3, 1); ++k)
            Blob(Vec3(b[k]), b[k].w * Vec3(1, 0.68f, 1), By(10, 7, 5), By(6, 4, 3), green, 0.16f);
    }
    void GrowOak() {
        if (level < 2)
            Stem({0, -0.5f, 0}, {0, 3.4f, 0}, 0.42f, 0.26f, bark);
        const vec4 b[] = {{0, 5.6f, 0, 2.7f},
                          {1.9f, 4.5f, 0.4f, 1.7f},
                          {-1.7f, 4.7f, 0.9f, 1.8f},
                          {-0.3f, 4.4f, -1.9f, 1.7f},
                          {0.6f, 7.2f, 0.5f, 1.6f}};
        for (int k = 0; k < By(5, 4, 1); ++k)
            Blob(Vec3(b[k]), b[k].w * (level > 1 ? 1.25f : 1.0f) * Vec3(1, 0.88f, 1), By(12, 7, 5),
                 By(8, 5, 3), green, level > 1 ? 0.1f : 0.17f);
    }
    void GrowBirch() {
        Stem({0, -0.5f, 0}, {0.1f, 6.4f, 0}, 0.17f, 0.09f, Rgb(0xe8e6dc, 0));
        const vec4 b[] = {{0, 6.6f, 0, 1.55f},
                          {0.5f, 5.0f, 0.4f, 1.35f},
                          {-0.5f, 4.4f, -0.3f, 1.2f},
                          {0.1f, 8.0f, 0, 1.0f}};
        for (int k = 0; k < By(4, 3, 1); ++k)
            Blob(Vec3(b[k]), b[k].w * Vec3(1, level > 1 ? 1.9f : 1.15f, 1), By(9, 6, 5), By(6, 5, 3), green,
                 0.17f);
    }
    void GrowBush() {
        for (int k = 0; k < By(3, 2, 1); ++k)
            Blob({(k - 1) * 0.8f * (level < 2), 0.45f, 0.3f * (k & 1)},
                 Vec3(1.0f - 0.15f * k, 0.85f - 0.12f * k, 1), By(8, 6, 5), By(5, 4, 3), green, 0.2f);
    }
    void GrowPalm() {
        const Vec3 bend(0.25f, 3.4f, 0.05f), top(0.9f, 7.4f, 0.2f);
        Stem({0, -0.5f, 0}, bend, 0.30f, 0.21f, Rgb(0x9a7a55, 0));
        Stem(bend, top, 0.21f, 0.17f, Rgb(0x8a6c4a, 0));
        int n = By(12, 8, 5);
        for (int k = 0; k < n; ++k) {
            float odd = k & 1;
            Frond(top, k * 6.28318f / n + 0.3f * odd, 3.5f - 0.5f * odd, 0.62f - 0.28f * odd);
        }
    }
    void GrowCypress() {
        if (level < 2)
            Stem({0, -0.5f, 0}, {0, 1, 0}, 0.2f, 0.18f, bark);
        Blob({0, 4.6f, 0}, {0.95f, 4.3f, 0.95f}, By(9, 7, 5), By(9, 6, 4), green, 0.12f);
    }
    void GrowCactus() {
        auto limb = [&](Vec3 a, Vec3 b, float wide) {
            Stem(a, b, wide, wide * 0.92f, green);
            if (level < 2)
                Blob(b, Vec3(wide * 0.95f), By(7, 5, 4), By(4, 3, 3), green, 0, 0.9f);
        };
        limb({0, -0.4f, 0}, {0, 4.8f, 0}, 0.36f);
        if (level > 1)
            return;
        limb({0.2f, 1.9f, 0}, {1.15f, 2.1f, 0}, 0.22f);
        limb({1.15f, 2.0f, 0}, {1.2f, 3.7f, 0}, 0.23f);
        limb({-0.2f, 2.5f, 0}, {-1.0f, 2.7f, 0.1f}, 0.20f);
        limb({-1.0f, 2.6f, 0.1f}, {-1.05f, 4.1f, 0.1f}, 0.21f);
    }
    void GrowScrub() { // a star of stiff leaves
        for (int k = 0; k < By(10, 7, 4); ++k)
            Frond({0, 0.1f, 0}, k * 2.4f, 1.1f - 0.25f * (k & 1), 0.1f - 0.35f * (k & 1));
    }
    void DropEmptyFaces() { // at the poles of blobs
        std::vector<uint32_t> real;
        for (std::size_t i = 0; i < m.corners.size(); i += 3) {
            Vec3 a = m.points[m.corners[i]].at, b = m.points[m.corners[i + 1]].at,
                 c = m.points[m.corners[i + 2]].at;
            if (length(cross(b - a, c - a)) > 1e-4f)
                real.insert(real.end(), &m.corners[i], &m.corners[i] + 3);
        }
        m.corners = std::move(real);
    }
};

} // namespace

Mesh Grow(int kind, int level) {
    Grower g{level, Random(uint64_t(kind * 97 + 5))};
    switch (kind) {
    case spruce:
        g.GrowSpruce();
        break;
    case pine:
        g.GrowPine();
        break;
    case oak:
        g.GrowOak();
        break;
    case birch:
        g.GrowBirch();
        break;
    case bush:
        g.GrowBush();
        break;
    case stone:
        g.Blob({0, 0.3f, 0}, {1.5f, 1.0f, 1.2f}, g.By(7, 6, 5), g.By(5, 4, 3), g.green, 0.28f, 0.6f);
        break;
    case palm:
        g.GrowPalm();
        break;
    case cypress:
        g.GrowCypress();
        break;
    case cactus:
        g.GrowCactus();
        break;
    case scrub:
        g.GrowScrub();
        break;
    }
    g.DropEmptyFaces();
    g.m.Measure();
    return std::move(g.m);
}

void SnowOn(Mesh& plant) {
    for (MeshPoint& point : plant.points)
        if (point.colour.a == 255 && point.colour.g > 150 && normalize(Vec3(point.normal)).y > 0.3f)
            point.colour = Shade(Rgb(0xf6faff, 0), 0.8f + float(point.colour.g) / 1275);
}

void Tuft(Mesh& m, Vec3 p, float high, u8vec4 colour, float lamp, Random& r) {
    const i8vec4 up = PackNormal({0, 1, 0});
    for (int k = 0; k < 3; ++k) {
        float a = r.Between(0, 6.28f), lean = r.Between(-0.5f, 0.5f) * high;
        Vec3 half = Vec3(cos(a), 0, sin(a)) * high * 0.22f,
             foot = p + Vec3(r.Between(-0.25f, 0.25f), 0, r.Between(-0.25f, 0.25f)) * high;
        uint16_t first = uint32_t(m.points.size());
        m.points.push_back({foot - half, up, Shade(colour, 0.72f), {lamp, 0}});
        m.points.push_back({foot + half, up, Shade(colour, 0.72f), {lamp, 0}});
        m.points.push_back({foot + Vec3(lean, high * r.Between(0.7f, 1.2f), -lean * 0.6f),
                            up,
                            Shade(colour, 1.18f),
                            {lamp, 0}});
        for (int j = 0; j < 3; ++j)
            m.corners.push_back(uint32_t(first + j));
    }
}
} // namespace art
