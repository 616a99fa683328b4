#include "game/presentation/hud/map_frame.h"
#include <cmath>
#include <glm/geometric.hpp>

namespace {
// Goes to whatever lies furthest from one end, then from there, until that changes nothing.
std::pair<Vec3, Vec3> FurthestPair(const std::vector<Vec3>& points) {
    std::size_t from = 0, to = 1;
    float best = 0;
    for (bool better = true; better;) {
        better = false;
        for (std::size_t* end : {&to, &from}) {
            const Vec3 other = points[end == &to ? from : to];
            for (std::size_t i = 0; i < points.size(); ++i) {
                const Vec3 way = points[i] - other;
                if (const float apart = glm::dot(way, way); apart > best) {
                    best = apart;
                    *end = i;
                    better = true;
                }
            }
        }
    }
    return {points[from], points[to]};
}
} // namespace

MapFrame MapFrame::Of(const std::vector<Vec3>& points) {
    constexpr float Aside = -0.3f; // of what the circuit is longer than wide
    MapFrame frame;
    if (points.size() < 2)
        return frame;
    const auto [from, to] = FurthestPair(points);
    const Vec3 along = from - to;
    const float level = std::hypot(along.x, along.z);
    if (level <= 0.00001f)
        return frame;
    const Vec3 across = Vec3(-along.z, 0, along.x) / level;
    float low = 0, high = 0;
    for (const Vec3& point : points) {
        const float side = glm::dot(across, point - from);
        low = std::min(low, side);
        high = std::max(high, side);
    }
    frame.length = glm::length(along);
    frame.middle = (from + to) / 2.0f + across * ((low + high) / 2 + (frame.length - (high - low)) * Aside);
    frame.angle = glm::degrees(std::atan2(along.x, along.z));
    return frame;
}
