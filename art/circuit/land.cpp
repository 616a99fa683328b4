#include "art/circuit/land.h"
#include "art/kit/together.h"

namespace art {
Land::Land(const Circuit& c, const Theme& t) : th(t) {
    Vec2 lo(1e9), hi(-1e9);
    for (const Spot& s : c.spots) {
        lo = min(lo, Vec2(s.p.x, s.p.z));
        hi = max(hi, Vec2(s.p.x, s.p.z));
    }
    bays = std::ranges::any_of(c.things, [](const Thing& thing) { return thing.kind == "shore"; });
    quay = lo.y - (th.water ? 34 : 520); // beyond the land
    corner = floor((lo - 430.0f) / cell) * cell;
    nx = int((hi.x - lo.x + 860) / cell) + 1;
    ny = int((hi.y - lo.y + 860) / cell) + 1;
    std::vector<vec4> line; // x, z, height, number of the sample
    for (std::size_t i = 0; i < c.spots.size(); i += 5)
        line.push_back({c.spots[i].p.x, c.spots[i].p.z, c.spots[i].p.y, i});
    h.resize(std::size_t(nx * ny));
    clear.resize(h.size());
    Together(ny, [&](int y) {
        for (int x = 0; x < nx; ++x)
            Meet(c, line, std::size_t(y * nx + x), corner + Vec2(x, y) * cell);
    });
}

void Land::Meet(const Circuit& c, const std::vector<vec4>& line, std::size_t place, Vec2 p) {
    float weights = 0, heights = 0, best = 1e9;
    int near = 0;
    for (const vec4& s : line) {
        float a = s.x - p.x, b = s.y - p.y, d = a * a + b * b, w = 1 / ((d + 25) * (d + 25));
        weights += w;
        heights += w * s.z;
        if (d < best) {
            best = d;
            near = int(s.w);
        }
    }
    const Spot& q = c.spots[near];
    bool right = (p.x - q.p.x) * q.r.x + (p.y - q.p.z) * q.r.z > 0;
    float d = sqrt(best) - q.rail[right];
    clear[place] = d;
    const float high = Shore(p, heights / weights - 1.3f * (1 - smoothstep(2.0f, 9.0f, d)) + Hill(p, d));
    constexpr float Bed = -4, Bank = 30;
    const float bay =
        q.shore[right] * smoothstep(0.0f, 4.0f, d) * (1 - smoothstep(BayReach - Bank, BayReach, d));
    h[place] = mix(high, std::min(high, Bed), bay);
}

// Towns end at a wall, meadows run down to the water.
float Land::Shore(Vec2 p, float high) const {
    if (p.y < quay + 1)
        return -7;
    return th.water && !th.town ? mix(-2.5f, high, smoothstep(0.0f, 30.0f, p.y - quay)) : high;
}

float Land::Hill(Vec2 p, float d) const {
    if (d < 3)
        return 0;
    float big = Layered(p.x / 210, p.y / 210, 7, 3), small = Layered(p.x / 46, p.y / 46, 11, 2);
    switch (th.mood) {
    case Mood::forest:
        return (big * 1.9f - 0.52f) * th.hills * smoothstep(8.0f, 330.0f, d) *
                   (th.water ? smoothstep(quay, quay + 320, p.y) : 1) +
               (small - 0.36f) * 17 * smoothstep(5.0f, 42.0f, d);
    case Mood::harbour: // the city climbs away from the sea
        return smoothstep(20.0f, 420.0f, d) * th.hills * smoothstep(quay + 150, quay + 900, p.y) *
               (1.2f + big);
    default: {
        float dunes = (1 - abs(Layered(p.x / 120, p.y / 150, 7, 2) * 2 - 1)) * 15 - 7,
              table = smoothstep(0.60f, 0.64f, big);
        return dunes * smoothstep(6.0f, 90.0f, d) +
               table * th.hills * smoothstep(60.0f, 130.0f, d) * (0.8f + 0.4f * small);
    }
    }
}

float Land::Sample(const std::vector<float>& a, float X, float Z) const {
    float x = clamp((X - corner.x) / cell, 0.0f, nx - 1.01f),
          y = clamp((Z - corner.y) / cell, 0.0f, ny - 1.01f);
    int i = int(x), j = int(y);
    x -= i;
    y -= j;
    const float* q = &a[j * nx + i];
    return mix(mix(q[0], q[1], x), mix(q[nx], q[nx + 1], x), y);
}

u8vec4 Land::Colour(float x, float z, float steep, float high) const {
    float n = Layered(x / 34, z / 34, 91, 3), m = Noise(x / 90, z / 90, 71);
    const float blades = th.snow ? 0.34f : 1;
    vec4 a(Rgb(th.grass[0], blades)), b(Rgb(th.grass[1], blades)), c(Rgb(th.grass[2], blades)),
        r(Rgb(th.rock, 0.45f));
    vec4 g = mix(mix(a, b, clamp(n * 2.2f - 0.6f, 0.0f, 1.0f)), c, smoothstep(0.55f, 0.75f, m) * 0.8f);
    if (th.mood == Mood::desert) {
        float band = 0.86f + 0.22f * Noise(high * 0.35f, 3, 5);
        r = vec4(Vec3(r) * band, r.a);
    }
    if (th.water && !th.town && high < 0.9f)
        return Shade(Rgb(0xc4b48c, 0.3f), 0.9f + 0.2f * n); // sand
    if (th.mood == Mood::harbour &&
        (z < quay + 62 || m < 0.60f)) // paved, with green squares between the houses
        return Shade(Rgb(z < quay + 62 ? 0xd2c4a6 : 0xa8a196, 0), 0.92f + 0.12f * n);
    if (th.mood == Mood::forest && !th.snow && n > 0.60f && m < 0.5f)
        g = mix(g, vec4(186, 172, 70, 255), 0.20f); // flowers
    return u8vec4(mix(
        g, r, th.mood == Mood::desert ? smoothstep(0.50f, 0.85f, steep) : smoothstep(0.72f, 1.05f, steep)));
}

Mesh Land::Square(int cx, int cy, int size) const {
    Mesh m;
    int w = std::min(size, nx - 1 - cx) + 1, l = std::min(size, ny - 1 - cy) + 1;
    bool dry = false;
    for (int b = 0; b < l; ++b)
        for (int a = 0; a < w; ++a) {
            int x = cx + a, y = cy + b;
            auto H = [&](int i, int j) { return h[clamp(j, 0, ny - 1) * nx + clamp(i, 0, nx - 1)]; };
            Vec3 n(H(x - 1, y) - H(x + 1, y), 2 * cell, H(x, y - 1) - H(x, y + 1));
            Vec2 p = corner + Vec2(x, y) * cell;
            float high = H(x, y), steep = length(Vec2(n.x, n.z)) / (2 * cell);
            dry |= high > -6;
            m.points.push_back({{p.x, high, p.y}, PackNormal(n), Colour(p.x, p.y, steep, high), {0, 0}});
        }
    for (int b = 0; b + 1 < l && dry; ++b)
        for (int a = 0; a + 1 < w; ++a) {
            int q = b * w + a;
            for (int k : {q, q + w, q + w + 1, q, q + w + 1, q + 1})
                m.corners.push_back(uint32_t(k));
        }
    m.Measure();
    return m;
}

void Land::Meshes(std::vector<Mesh>& out) const {
    const int S = 20, across = (nx - 2) / S + 1, down = (ny - 2) / S + 1;
    std::vector<Mesh> squares(std::size_t(across * down));
    Together(across * down, [&](int k) { squares[k] = Square(k % across * S, k / across * S, S); });
    for (Mesh& square : squares)
        if (!square.corners.empty())
            out.push_back(std::move(square));
}
} // namespace art
