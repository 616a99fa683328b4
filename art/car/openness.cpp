#include "art/car/openness.h"

namespace art {
namespace {
// All parts as they are seen from far away in one direction.
class FarView {
public:
    FarView(Vec3 towards, float cell)
        : towards(towards),
          right(normalize(cross(abs(towards.y) > 0.9f ? Vec3(1, 0, 0) : Vec3(0, 1, 0), towards))),
          up(cross(towards, right)), cell(cell), depth(Side * Side, -1e9f) {}

    // Pixels, and how near.
    Vec3 Flat(Vec3 p) const {
        return Vec3(dot(p, right) / cell + Side / 2, dot(p, up) / cell + Side / 2, dot(p, towards));
    }
    void Draw(const PlacedMesh& part) {
        for (std::size_t t = 0; t < part.mesh->corners.size(); t += 3) {
            Vec3 c[3];
            for (int j = 0; j < 3; ++j)
                c[j] = Flat(part.mesh->points[part.mesh->corners[t + j]].at + part.at);
            Draw(c);
        }
    }
    bool Shows(Vec3 p, float slack) const {
        const int x = clamp(int(p.x + 0.5f), 0, Side - 1), y = clamp(int(p.y + 0.5f), 0, Side - 1);
        return depth[y * Side + x] < p.z + slack;
    }

private:
    static constexpr int Side = 224; // pixels
    Vec3 towards, right, up;
    float cell;
    std::vector<float> depth;

    void Draw(const Vec3 (&c)[3]) {
        const float area = (c[1].x - c[0].x) * (c[2].y - c[0].y) - (c[2].x - c[0].x) * (c[1].y - c[0].y);
        if (abs(area) < 1e-4f)
            return;
        const int x0 = std::max(0.0f, ceil(std::min({c[0].x, c[1].x, c[2].x}))),
                  x1 = std::min(Side - 1.0f, floor(std::max({c[0].x, c[1].x, c[2].x}))),
                  y0 = std::max(0.0f, ceil(std::min({c[0].y, c[1].y, c[2].y}))),
                  y1 = std::min(Side - 1.0f, floor(std::max({c[0].y, c[1].y, c[2].y})));
        for (int y = y0; y <= y1; ++y)
            for (int x = x0; x <= x1; ++x) {
                const float w1 = ((x - c[0].x) * (c[2].y - c[0].y) - (c[2].x - c[0].x) * (y - c[0].y)) / area,
                            w2 = ((c[1].x - c[0].x) * (y - c[0].y) - (x - c[0].x) * (c[1].y - c[0].y)) / area;
                if (w1 < 0 || w2 < 0 || w1 + w2 > 1)
                    continue;
                float& z = depth[y * Side + x];
                z = std::max(z, c[0].z + w1 * (c[1].z - c[0].z) + w2 * (c[2].z - c[0].z));
            }
    }
};

struct Sum {
    float lit = 0, all = 0;
};
} // namespace

void BakeOpenness(const std::vector<PlacedMesh>& parts, int views, float cell, float slack) {
    std::vector<std::vector<Sum>> sum;
    for (auto& p : parts)
        sum.emplace_back(p.bake ? p.mesh->points.size() : 0);
    for (int k = 0; k < views; ++k) {
        const float y = 1 - 1.75f * (k + 0.5f) / views, a = k * 2.39996f, q = sqrt(1 - y * y);
        const Vec3 towards(cos(a) * q, y, sin(a) * q);
        FarView view(towards, cell);
        for (auto& part : parts)
            view.Draw(part);
        for (std::size_t j = 0; j < parts.size(); ++j)
            for (std::size_t i = 0; i < sum[j].size(); ++i) {
                auto& v = parts[j].mesh->points[i];
                const Vec3 n = Vec3(v.normal) / 127.0f;
                const float w = dot(n, towards);
                if (w <= 0.05f)
                    continue;
                sum[j][i].all += w;
                if (view.Shows(view.Flat(v.at + parts[j].at + n * 0.03f), slack))
                    sum[j][i].lit += w;
            }
    }
    for (std::size_t j = 0; j < parts.size(); ++j)
        for (std::size_t i = 0; i < sum[j].size(); ++i) {
            const Sum& s = sum[j][i];
            parts[j].mesh->points[i].colour.a =
                uint8_t(255 * (s.all > 0 ? mix(0.20f, 1.0f, s.lit / s.all) : 0.3f));
        }
}
} // namespace art
