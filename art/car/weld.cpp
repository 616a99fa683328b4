#include "art/car/weld.h"

namespace art {
std::vector<vec4> LayOut(const std::vector<const Body*>& shapes, int pixels) {
    std::vector<Vec2> size;
    for (auto s : shapes)
        for (auto& p : s->patches)
            if (p.finish.zone >= 0)
                size.push_back(p.size * p.finish.density);
    std::vector<int> order(size.size());
    for (std::size_t k = 0; k < order.size(); ++k)
        order[k] = k;
    std::sort(order.begin(), order.end(), [&](int a, int b) { return size[a].y > size[b].y; });
    std::vector<vec4> rect(size.size());
    float gap = 3.0f / pixels;
    for (float k = 1;; k *= 0.97f) {
        float x = gap, y = gap, row = 0;
        for (int i : order) {
            Vec2 s = min(size[i] * k, Vec2(1 - 2 * gap));
            if (x + s.x + gap > 1) {
                x = gap;
                y += row + gap;
                row = 0;
            }
            rect[i] = {x, y, s.x, s.y};
            x += s.x + gap;
            row = std::max(row, s.y);
        }
        if (y + row + gap <= 1)
            return rect;
    }
}

Mesh Weld(const Body& s, const std::vector<vec4>& rect, int& nextRect, float crease) {
    std::vector<int> chart;
    for (auto& p : s.patches)
        chart.push_back(p.finish.zone >= 0 ? nextRect++ : -1);
    struct Ref {
        uint64_t key;
        int tri, corner;
    };
    std::vector<Ref> refs;
    std::vector<Vec3> flat;
    for (std::size_t t = 0; t < s.tris.size(); ++t) {
        auto& q = s.tris[t];
        flat.push_back(cross(q.c[1].p - q.c[0].p, q.c[2].p - q.c[0].p));
        for (int k = 0; k < 3; ++k) {
            ivec3 g(round(q.c[k].p * 4000.0f) + 32768.0f);
            refs.push_back({uint64_t(q.patch) << 48 | uint64_t(g.x & 65535) << 32 |
                                uint64_t(g.y & 65535) << 16 | uint64_t(g.z & 65535),
                            int(t), k});
        }
    }
    std::sort(refs.begin(), refs.end(), [](auto& a, auto& b) { return a.key < b.key; });
    Mesh m;
    m.corners.resize(s.tris.size() * 3);
    for (std::size_t a = 0, b; a < refs.size(); a = b) {
        std::size_t first = m.points.size();
        for (b = a; b < refs.size() && refs[b].key == refs[a].key;)
            b++;
        for (std::size_t k = a; k < b; ++k) {
            auto& tri = s.tris[refs[k].tri];
            Vec3 own = normalize(flat[refs[k].tri]), n(0);
            for (std::size_t j = a; j < b; ++j)
                if (dot(own, normalize(flat[refs[j].tri])) > crease)
                    n += flat[refs[j].tri];
            auto& f = s.patches[tri.patch].finish;
            int c = chart[tri.patch];
            Vec2 uv =
                c < 0 ? f.gloss > 1 ? GLOWING : PLAIN
                      : Vec2(rect[c].x, rect[c].y) + tri.c[refs[k].corner].uv * Vec2(rect[c].z, rect[c].w);
            MeshPoint v{tri.c[refs[k].corner].p, PackNormal(n, std::min(f.gloss, 1.0f)), f.colour, uv};
            std::size_t i = first;
            while (i < m.points.size() && (m.points[i].texture != uv || m.points[i].normal != v.normal))
                i++;
            if (i == m.points.size())
                m.points.push_back(v);
            m.corners[refs[k].tri * 3 + refs[k].corner] = uint32_t(i);
        }
    }
    m.Measure();
    return m;
}
} // namespace art
