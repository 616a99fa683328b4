#include "art/sets/light.h"
#include "art/car/openness.h"

namespace art {
namespace {
MeshPoint Between(const MeshPoint& a, const MeshPoint& b, float share) {
    MeshPoint point = a;
    point.at = mix(a.at, b.at, share);
    point.texture = mix(a.texture, b.texture, share);
    return point;
}

// Squares are what AddQuad made: four points of their own, and their corners in its order.
bool IsSquare(const Mesh& mesh, std::size_t i) {
    const auto& corners = mesh.corners;
    const uint32_t first = corners[i];
    constexpr uint32_t order[] = {0, 1, 2, 0, 2, 3};
    for (std::size_t k = 0; k < 6; ++k)
        if (i + k >= corners.size() || corners[i + k] != first + order[k])
            return false;
    return true;
}

void CutUp(Mesh& mesh, float longest) {
    Mesh fine;
    fine.points = mesh.points;
    for (std::size_t i = 0; i < mesh.corners.size(); i += 3) {
        const auto corner = [&](std::size_t k) -> const MeshPoint& {
            return mesh.points[mesh.corners[i + k]];
        };
        const bool square = IsSquare(mesh, i);
        const auto pieces = [&](std::size_t a, std::size_t b) {
            return std::max(1, int(ceil(distance(corner(a).at, corner(b).at) / longest)));
        };
        const int across = square ? pieces(0, 1) : 1, up = square ? pieces(1, 2) : 1;
        if (across * up == 1) {
            fine.corners.insert(fine.corners.end(), mesh.corners.begin() + int(i),
                                mesh.corners.begin() + int(i) + 3);
            continue;
        }
        const auto first = uint32_t(fine.points.size()), row = uint32_t(across + 1);
        for (int y = 0; y <= up; ++y)
            for (int x = 0; x <= across; ++x) {
                const float u = float(x) / float(across), v = float(y) / float(up);
                fine.points.push_back(
                    Between(Between(corner(0), corner(1), u), Between(corner(5), corner(2), u), v));
            }
        for (uint32_t y = 0; y < uint32_t(up); ++y)
            for (uint32_t x = 0; x < uint32_t(across); ++x)
                for (const uint32_t k : {0u, 1u, row + 1, 0u, row + 1, row})
                    fine.corners.push_back(first + y * row + x + k);
        i += 3; // the other half of the square
    }
    mesh = std::move(fine);
}
} // namespace

void LightEvenly(Mesh& mesh) {
    for (MeshPoint& point : mesh.points)
        point.normal.w = 90;
}

void BakeLight(const std::vector<Mesh*>& built, Mesh* floor, float longest) {
    std::vector<Mesh*> meshes = built;
    if (floor)
        meshes.push_back(floor);
    std::vector<PlacedMesh> parts;
    std::vector<std::vector<uint8_t>> layers; // what alpha was before
    for (Mesh* mesh : meshes) {
        CutUp(*mesh, longest);
        parts.push_back({mesh, Vec3(0), true});
        for (std::vector<uint8_t>& own = layers.emplace_back(); const MeshPoint& point : mesh->points)
            own.push_back(point.colour.a);
    }
    constexpr float Cell = 0.09f;
    BakeOpenness(parts, 40, Cell, Cell * 1.5f);
    for (std::size_t k = 0; k < meshes.size(); ++k)
        for (std::size_t i = 0; i < layers[k].size(); ++i) {
            MeshPoint& point = meshes[k]->points[i];
            if (meshes[k] == floor)
                point.texture.x = float(point.colour.a) / 255;
            else
                point.normal.w = int8_t(point.colour.a / 2);
            point.colour.a = layers[k][i];
        }
}
} // namespace art
