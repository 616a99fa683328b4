// A driver's own helmet, over the one that belongs to his team's paint. It has a pattern as those of people have: a
// height from 0 to 1 that picks one of four colours, and the visor's below them.
#include "art/car/helmet.h"
#include "art/car/parts.h"
#include "art/kit/helmets.h"

namespace art {
namespace {
constexpr float Over = 1.03f;        // the painted one
constexpr float HeadOfPeople = 1.3f; // for whom the patterns are made, as a share of theirs

// Above 0.5 in the visor.
float Visor(Vec3 way) {
    const float turn = atan2(abs(way.x), way.z);
    return 0.5f + std::min({0.36f - way.y, way.y + 0.24f, 1.32f - turn - 0.5f * abs(way.y)});
}

// Where the painted one has letters, as shares of the way down and of the way round from its back.
bool BehindLetters(float down, float round) {
    return down > 0.14f && down < 0.51f && std::min(round, 1 - round) < 0.17f;
}

std::shared_ptr<Mesh> HelmetLevel(const Era& era, int pattern, bool open, int rings) {
    const int around = rings * 3 / 2;
    const Vec3 middle(0, era.seat, -0.04f);
    Mesh mesh;
    for (int a = 0; a <= rings; ++a)
        for (int b = 0; b <= around; ++b) {
            const float down = float(a) * 3.14159f / float(rings), turn = float(b) * 6.28318f / float(around);
            const Vec3 way(-sin(down) * sin(turn), cos(down), -sin(down) * cos(turn));
            Vec3 at = way;
            at.z += 0.16f * smoothstep(0.2f, -0.7f, way.y) * std::max(0.0f, way.z); // chin
            MeshPoint point;
            point.at = middle + at * HEAD * Over;
            point.normal = PackNormal(way / HEAD, 0.9f);
            point.texture = {clamp(HelmetPattern(way * HeadOfPeople, pattern), 0.01f, 0.99f),
                             clamp(Visor(way), 0.01f, 0.99f)};
            mesh.points.push_back(point);
        }
    for (int a = 0; a < rings; ++a)
        for (int b = 0; b < around; ++b) {
            if (open && BehindLetters((float(a) + 0.5f) / float(rings), (float(b) + 0.5f) / float(around)))
                continue;
            const auto i = std::uint32_t(a * (around + 1) + b), j = i + std::uint32_t(around) + 1;
            mesh.corners.insert(mesh.corners.end(), {i, j, i + 1, j, j + 1, i + 1});
        }
    return Finished(std::move(mesh));
}
} // namespace

std::shared_ptr<Mesh> OwnHelmet(const Era& era, int pattern, bool open) {
    const std::shared_ptr<Mesh> close = HelmetLevel(era, pattern, open, 20);
    close->simpler = HelmetLevel(era, pattern, open, 7);
    close->simplerFrom = 15 * UnitsAMetre;
    return close;
}
} // namespace art
