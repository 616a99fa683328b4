#include "art/car/openness.h"

namespace art {
void BakeOpenness(const std::vector<PlacedMesh>& parts, int views, float cell, float slack) {
    struct Sum {
        float lit = 0, all = 0;
    };
    std::vector<std::vector<Sum>> sum;
    for (auto& p : parts)
        sum.emplace_back(p.bake ? p.mesh->points.size() : 0);
    const int N = 224;
    std::vector<float> depth(N * N);
    for (int k = 0; k < views; ++k) {
        float y = 1 - 1.75f * (k + 0.5f) / views, a = k * 2.39996f, q = sqrt(1 - y * y);
        Vec3 d(cos(a) * q, y, sin(a) * q),
            x = normalize(cross(abs(y) > 0.9f ? Vec3(1, 0, 0) : Vec3(0, 1, 0), d)), u = cross(d, x);
        auto flat = [&](Vec3 p) {
            return Vec3(dot(p, x) / cell + N / 2, dot(p, u) / cell + N / 2, dot(p, d));
        };
        std::fill(depth.begin(), depth.end(), -1e9f);
        for (auto& part : parts)
            for (std::size_t t = 0; t < part.mesh->corners.size(); t += 3) {
                Vec3 c[3];
                for (int j = 0; j < 3; ++j)
                    c[j] = flat(part.mesh->points[part.mesh->corners[t + j]].at + part.at);
                float area = (c[1].x - c[0].x) * (c[2].y - c[0].y) - (c[2].x - c[0].x) * (c[1].y - c[0].y);
                if (abs(area) < 1e-4f)
                    continue;
                int x0 = std::max(0.0f, ceil(std::min({c[0].x, c[1].x, c[2].x}))),
                    x1 = std::min(N - 1.0f, floor(std::max({c[0].x, c[1].x, c[2].x}))),
                    y0 = std::max(0.0f, ceil(std::min({c[0].y, c[1].y, c[2].y}))),
                    y1 = std::min(N - 1.0f, floor(std::max({c[0].y, c[1].y, c[2].y})));
                for (int Y = y0; Y <= y1; ++Y)
                    for (int X = x0; X <= x1; ++X) {
                        float w1 = ((X - c[0].x) * (c[2].y - c[0].y) - (c[2].x - c[0].x) * (Y - c[0].y)) /
                                   area,
                              w2 = ((c[1].x - c[0].x) * (Y - c[0].y) - (X - c[0].x) * (c[1].y - c[0].y)) /
                                   area;
                        if (w1 < 0 || w2 < 0 || w1 + w2 > 1)
                            continue;
                        float& z = depth[Y * N + X];
                        z = std::max(z, c[0].z + w1 * (c[1].z - c[0].z) + w2 * (c[2].z - c[0].z));
                    }
            }
        for (std::size_t j = 0; j < parts.size(); ++j)
            for (std::size_t i = 0; i < sum[j].size(); ++i) {
                auto& v = parts[j].mesh->points[i];
                Vec3 n = Vec3(v.normal) / 127.0f;
                float w = dot(n, d);
                if (w <= 0.05f)
                    continue;
                Vec3 p = flat(v.at + parts[j].at + n * 0.03f);
                int X = clamp(int(p.x + 0.5f), 0, N - 1), Y = clamp(int(p.y + 0.5f), 0, N - 1);
                sum[j][i].all += w;
                if (depth[Y * N + X] < p.z + slack)
                    sum[j][i].lit += w;
            }
    }
    for (std::size_t j = 0; j < parts.size(); ++j)
        for (std::size_t i = 0; i < sum[j].size(); ++i) {
            auto& s = sum[j][i];
            parts[j].mesh->points[i].colour.a =
                uint8_t(255 * (s.all > 0 ? mix(0.20f, 1.0f, s.lit / s.all) : 0.3f));
        }
}
} // namespace art
