#include "art/car/paint_map.h"

namespace art {
void PaintMap::Add(const MeshPoint* const (&v)[3], int zone) {
    Vec2 a = v[0]->texture * float(size), b = v[1]->texture * float(size), d = v[2]->texture * float(size);
    float area = (b.x - a.x) * (d.y - a.y) - (d.x - a.x) * (b.y - a.y);
    if (abs(area) < 1e-5f)
        return;
    Vec2 lo = max(min(a, min(b, d)) - 1.6f, Vec2(0)), hi = min(max(a, max(b, d)) + 1.6f, Vec2(size - 1));
    for (int y = int(lo.y); y <= hi.y; ++y)
        for (int x = int(lo.x); x <= hi.x; ++x) {
            Vec2 q(x + 0.5f, y + 0.5f);
            float w1 = ((q.x - a.x) * (d.y - a.y) - (d.x - a.x) * (q.y - a.y)) / area;
            float w2 = ((b.x - a.x) * (q.y - a.y) - (q.x - a.x) * (b.y - a.y)) / area;
            Texel& to = t[y * size + x];
            if ((w1 < 0 || w2 < 0 || w1 + w2 > 1) && to.zone >= 0)
                continue; // borders only fill what is empty
            w1 = clamp(w1, 0.0f, 1.0f);
            w2 = clamp(w2, 0.0f, 1 - w1);
            auto mixed = [&](Vec3 k0, Vec3 k1, Vec3 k2) { return k0 * (1 - w1 - w2) + k1 * w1 + k2 * w2; };
            to = {mixed(v[0]->at, v[1]->at, v[2]->at),
                  i8vec3(mixed(Vec3(v[0]->normal), Vec3(v[1]->normal), Vec3(v[2]->normal))), int8_t(zone)};
        }
}

PaintMap MapPaint(const Era& e, const CarShape& c, int size) {
    PaintMap m{size, Vec3(0, e.seat, -0.04f), std::vector<PaintMap::Texel>(size * size)};
    auto zoneAt = [&](Vec2 p) {
        for (std::size_t k = 0; k < c.rects.size(); ++k) {
            vec4 r = c.rects[k];
            if (p.x >= r.x && p.y >= r.y && p.x <= r.x + r.z && p.y <= r.y + r.w)
                return c.zones[k];
        }
        return 0;
    };
    for (auto& mesh : c.piece)
        for (std::size_t i = 0; i < mesh.corners.size(); i += 3) {
            const MeshPoint* v[] = {&mesh.points[mesh.corners[i]], &mesh.points[mesh.corners[i + 1]],
                                    &mesh.points[mesh.corners[i + 2]]};
            if (v[0]->texture.x >= 0)
                m.Add(v, zoneAt((v[0]->texture + v[1]->texture + v[2]->texture) / 3.0f));
        }
    return m;
}
} // namespace art
