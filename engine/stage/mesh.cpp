#include "engine/stage/mesh.h"
#include <algorithm>
#include <glm/gtc/matrix_inverse.hpp>

glm::i8vec4 PackNormal(Vec3 direction, float gloss) {
    const float length = glm::length(direction);
    const Vec3 unit = length > 1e-12f ? direction / length : Vec3(0, 1, 0);
    return glm::i8vec4(glm::vec4(unit, std::clamp(gloss, 0.0f, 1.0f)) * 127.0f);
}

std::uint32_t Mesh::Add(Vec3 at, Vec3 normal, Colour colour, Vec2 texture) {
    const auto byte = [](float part) {
        return static_cast<std::uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
    };
    points.push_back({at,
                      PackNormal(normal),
                      {byte(colour.red), byte(colour.green), byte(colour.blue), byte(colour.alpha)},
                      texture});
    return static_cast<std::uint32_t>(points.size() - 1);
}

void Mesh::AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c) {
    corners.insert(corners.end(), {a, b, c});
}

void Mesh::AddQuad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    AddTriangle(a, b, c);
    AddTriangle(a, c, d);
}

void Mesh::Append(const Mesh& other, const glm::mat4& place) {
    const glm::mat3 turn = glm::inverseTranspose(glm::mat3(place));
    const auto first = static_cast<std::uint32_t>(points.size());
    if (!colours.empty() || !other.colours.empty()) {
        colours.resize(points.size(), glm::vec4(1));
        colours.insert(colours.end(), other.colours.begin(), other.colours.end());
        colours.resize(points.size() + other.points.size(), glm::vec4(1));
    }
    for (MeshPoint point : other.points) {
        point.at = Vec3(place * glm::vec4(point.at, 1));
        const std::int8_t gloss = point.normal.w;
        point.normal = PackNormal(turn * Vec3(point.normal));
        point.normal.w = gloss;
        points.push_back(point);
    }
    // A place that mirrors turns triangles inside out.
    const bool mirrors = glm::determinant(glm::mat3(place)) < 0;
    for (std::size_t i = 0; i + 2 < other.corners.size(); i += 3)
        AddTriangle(first + other.corners[i], first + other.corners[i + (mirrors ? 2 : 1)],
                    first + other.corners[i + (mirrors ? 1 : 2)]);
}

void Mesh::Clear() {
    points.clear();
    corners.clear();
    parts.clear();
    colours.clear();
}

void Mesh::FindNormals() {
    std::vector<Vec3> sums(points.size());
    for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
        const std::uint32_t a = corners[i], b = corners[i + 1], c = corners[i + 2];
        const Vec3 face = glm::cross(points[b].at - points[a].at, points[c].at - points[a].at);
        for (const std::uint32_t corner : {a, b, c})
            sums[corner] += face;
    }
    for (std::size_t i = 0; i < points.size(); ++i) {
        const std::int8_t gloss = points[i].normal.w;
        points[i].normal = PackNormal(sums[i]);
        points[i].normal.w = gloss;
    }
}

void Mesh::Measure() {
    if (points.empty()) {
        centre = Vec3(0);
        radius = 0;
        return;
    }
    Vec3 low = points.front().at, high = low;
    for (const MeshPoint& point : points) {
        low = glm::min(low, point.at);
        high = glm::max(high, point.at);
    }
    centre = (low + high) * 0.5f;
    radius = glm::length(high - low) * 0.5f;
}
