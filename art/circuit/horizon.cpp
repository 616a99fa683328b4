// Mountains, hills or mesas round the land, up to the horizon.
#include "art/circuit/builders.h"
#include "art/circuit/site.h"

namespace art {
namespace {
float Peaks(Vec2 p, int seed) { // sharp ridges
    float sum = 0, part = 0.55f, weight = 1, size = 1 / 730.0f;
    for (int k = 0; k < 4; k++, size *= 2.1f, part *= 0.5f) {
        float r = 1 - abs(Noise(p.x * size, p.y * size, seed + k) * 2 - 1);
        r *= r;
        sum += part * r * weight;
        weight = clamp(r * 1.6f, 0.0f, 1.0f);
    }
    return sum;
}
float Alps(Vec2 p, float t, u8vec4& colour) {
    float n = Layered(p.x / 170, p.y / 170, 5, 3);
    float h = smoothstep(0.0f, 0.9f, t) *
              (70 + 860 * Peaks(p, 3) * (0.55f + 0.6f * Noise(p.x / 900, p.y / 900, 2)));
    float snow = smoothstep(300.0f, 350.0f, h + 170 * (n - 0.5f)),
          bare = smoothstep(170.0f, 215.0f, h + 110 * (n - 0.5f));
    vec4 wood = mix(vec4(38, 84, 50, 255), vec4(70, 112, 52, 255), n);
    vec4 rock = mix(vec4(92, 94, 108, 255), vec4(140, 138, 142, 255), Noise(p.x / 60, p.y / 60, 4));
    colour = u8vec4(mix(mix(wood, rock, bare), vec4(246, 250, 255, 255), snow));
    return h;
}
float Mesas(Vec2 p, float t, u8vec4& colour) {
    float n = Layered(p.x / 330, p.y / 330, 13, 3), table = smoothstep(0.50f, 0.54f, n),
          foot = smoothstep(0.43f, 0.52f, n);
    float h = smoothstep(0.05f, 0.25f, t) * (foot * 46 + table * (95 + 45 * Noise(p.x / 500, p.y / 500, 8))) +
              10 * Layered(p.x / 170, p.y / 170, 5, 3);
    colour = Shade(Rgb(table > 0.1f && table < 0.95f ? 0x9c4c30 : 0xb87048),
                   0.85f + 0.3f * Noise(h * 0.08f, 1, 4));
    return h;
}
// Every face flat and in one colour: crisp at any distance.
Mesh Cut(const Mesh& m, const Theme& th) {
    Mesh out;
    for (std::size_t i = 0; i < m.corners.size(); i += 3) {
        const MeshPoint* v[3] = {&m.points[m.corners[i]], &m.points[m.corners[i + 1]],
                                 &m.points[m.corners[i + 2]]};
        Vec3 n = cross(v[1]->at - v[0]->at, v[2]->at - v[0]->at);
        u8vec4 colour((vec4(v[0]->colour) + vec4(v[1]->colour) + vec4(v[2]->colour)) / 3.0f);
        if (th.mood == Mood::forest && colour.r > 150 && abs(n.y) < 0.70f * length(n))
            colour = Rgb(Hash(int(i), 3, 1) < 0.5f ? 0x8c90a4 : 0x7c8096); // no snow on cliffs
        for (auto* q : v) {
            out.corners.push_back(uint32_t(out.points.size()));
            out.points.push_back({q->at, PackNormal(n.y < 0 ? -n : n), colour, {0, 0}});
        }
    }
    out.Measure();
    return out;
}

struct Horizon : Builder {
    using Builder::Builder;

    void Build() {
        const int around = 230, out = 17;
        Mesh m;
        AddPatch(m, out + 1, around + 1,
                 [&](int b, int a) { return Point(a % around * 6.28318f / around, float(b) / out); });
        site.backdrop.push_back(Cut(m, th));
    }

private:
    const Vec2 lo = land.corner + 25.0f, hi = land.corner + Vec2(land.nx, land.ny) * Land::cell - 25.0f,
               middle = (lo + hi) * 0.5f, half = (hi - lo) * 0.5f;

    // angle round the land; t: 0 at its edge, 1 at the horizon.
    PatchPoint Point(float angle, float t) const {
        Vec2 d(cos(angle), sin(angle));
        float edge = std::min(half.x / std::max(1e-4f, abs(d.x)), half.y / std::max(1e-4f, abs(d.y)));
        Vec2 p = middle + d * (edge + t * t * 600 + t * 1250);
        u8vec4 colour;
        if (th.water && p.y < land.quay + 30) {
            const float beyond = th.town ? 0 : smoothstep(900.0f, 1500.0f, land.quay - p.y);
            if (beyond <= 0)
                return {{p.x, -60, p.y}, {}, Rgb(0x1a86b4)}; // under the water
            const float far = Alps(p, 0.75f, colour);        // a range closes the other side of a lake
            return {{p.x, mix(-60.0f, far * 0.6f, beyond), p.y}, {}, colour};
        }
        float h = th.mood == Mood::forest    ? Alps(p, t, colour)
                  : th.mood == Mood::harbour ? Coast(p, t, colour)
                                             : Mesas(p, t, colour);
        if (th.water && !th.town) // mountains run down to the shore
            h *= smoothstep(land.quay + 20, land.quay + 900, p.y);
        float y = land.At(clamp(p.x, lo.x, hi.x), clamp(p.y, lo.y, hi.y));
        return {
            {p.x, mix(y - 3, std::max(y, 0.0f) * (1 - t) + h, smoothstep(0.0f, 0.12f, t)), p.y}, {}, colour};
    }
    float Coast(Vec2 p, float t, u8vec4& colour) const {
        float inland = smoothstep(land.quay + 150, land.quay + 700, p.y);
        float h = inland * smoothstep(0.0f, 0.8f, t) *
                  (60 + 520 * Peaks(p, 3) * (0.4f + Layered(p.x / 170, p.y / 170, 5, 3)));
        colour = u8vec4(mix(vec4(96, 130, 70, 255), vec4(170, 160, 140, 255), smoothstep(150.0f, 260.0f, h)));
        return h;
    }
};
} // namespace

void BuildHorizon(Site& site) {
    Horizon(site).Build();
}

Mesh HillsBefore(const Theme& theme) {
    const int across = 90, out = 14;
    Mesh m;
    AddPatch(m, out + 1, across + 1, [&](int b, int a) {
        const float t = float(b) / out, away = 150 + t * t * 700 + t * 700;
        const Vec2 p((2 * float(a) / across - 1) * away * 1.3f, -away);
        u8vec4 colour;
        const float h = theme.mood == Mood::desert ? Mesas(p, t, colour) : 0.4f * Alps(p, t, colour),
                    shore = theme.water ? 0.6f * smoothstep(0.3f, 0.8f, t) : 1;
        if (theme.water && t < 0.35f)
            colour = Rgb(0x1a86b4);
        return PatchPoint{{p.x, h * shore - 4, p.y}, {}, colour};
    });
    return Cut(m, theme);
}
} // namespace art
