/*
 * Turns places in the world into track distances on a closed row of points, and track distances
 * back into places. Points come first, as SetEdges measures from them; ComputeDistsAndDeltas
 * derives vectors and lengths from them, and ComputeCurves reads those, so it comes last. The
 * queries change nothing and find their grain through Grain, which folds the laps away.
 */
#include "game/car/route/circuit.h"
#include <cmath>

Vec3 RightOf(Vec3 direction) {
    const Vec3 right(direction.z, 0, -direction.x);
    const float length = glm::length(right);
    return length < 0.00001f ? Vec3(0) : right / length;
}

// The size is the full angle in space; only the sign comes from the level plane. From +z to +x the
// cross product has y = 1, which gives +90.
float SignedAngle(Vec3 from, Vec3 to) {
    const float lengths = std::sqrt(glm::dot(from, from) * glm::dot(to, to));
    if (lengths < 1e-15f)
        return 0;
    const float angle = std::acos(std::clamp(glm::dot(from, to) / lengths, -1.0f, 1.0f)) * 57.29578f;
    return glm::cross(from, to).y < 0 ? -angle : angle;
}

Circuit::Circuit(int count) {
    // At least one grain, since Wrapped and Grain divide by the count.
    const auto size = static_cast<std::size_t>(std::max(count, 1));
    for (auto* places : {&points, &leftEdge, &rightEdge, &deltas, &perps})
        places->resize(size);
    for (auto* numbers : {&curves, &leftCurves, &rightCurves, &dists, &leftExtents, &rightExtents})
        numbers->resize(size);
    curveModifiers.assign(size, 1);
}

std::size_t Circuit::Wrapped(int grain) const {
    // The remainder keeps the sign of `grain`: with 100 grains, -1 stays -1 and becomes 99.
    const int rest = grain % Count();
    return static_cast<std::size_t>(rest < 0 ? rest + Count() : rest);
}

int Circuit::Grain(float trackDist) const {
    if (!std::isfinite(trackDist))
        return 0;
    const auto count = static_cast<float>(Count());
    // floor rounds down below 0 as well: with 100 grains, -0.5 becomes 99.5 and so grain 99.
    const int grain = static_cast<int>(trackDist - count * std::floor(trackDist / count));
    return std::clamp(grain, 0, Count() - 1); // a rounded share may reach the count itself
}

Vec3 Circuit::GetTrackDist(Vec3 position, Vec3 currentDist) const {
    const int start = Grain(currentDist.y);
    const auto along = [&](int grain) {
        const auto i = static_cast<std::size_t>(grain);
        return glm::dot(position - points[i], deltas[i]);
    };
    int grain = start, moved = 0;
    // First forward past the points that lie behind the position, then back to the nearest one
    // behind it. `moved` is not folded at the line, so a step back from grain 0 lands in the lap
    // before. Both walks give up after about one lap.
    while (along(grain) > 0 && moved <= Count()) {
        grain = Next(grain);
        ++moved;
    }
    float ahead = along(grain);
    while (ahead <= 0 && moved >= -Count()) {
        grain = Previous(grain);
        --moved;
        ahead = along(grain);
    }
    const bool lost = !(ahead > 0) || moved > Count(); // all the way round, or a position that is none
    const auto i = static_cast<std::size_t>(lost ? start : grain);
    const float sideways = glm::dot(position - points[i], perps[i]);
    if (!std::isfinite(sideways))
        return currentDist;
    const float across = sideways / (sideways >= 0 ? rightExtents[i] : std::abs(leftExtents[i]));
    if (lost)
        return {sideways, currentDist.y, across};
    const float lap = std::floor(currentDist.y / static_cast<float>(Count())) * static_cast<float>(Count());
    // `ahead` is a product with the whole delta, so the square of its length makes it a share: 1
    // unit along a delta of 4 gives 4 / 16 = 0.25. A delta without length never gets here, as its
    // product is 0.
    return {sideways, lap + static_cast<float>(start + moved) + ahead / (dists[i] * dists[i]), across};
}

void Circuit::GetLeftRightCurve(float trackDist, float& left, float& right) const {
    const auto i = static_cast<std::size_t>(Grain(trackDist));
    left = leftCurves[i];
    right = rightCurves[i];
}

RoutePoint Circuit::GetPositionOnRoute(float trackDist, float ahead) const {
    int grain = Grain(trackDist);
    auto i = static_cast<std::size_t>(grain);
    const float passed = std::isfinite(trackDist) ? trackDist - std::floor(trackDist) : 0;
    float share = 0;
    // With 4 units a grain, 10.25 and 5 ahead: 3 units remain in grain 10, and the other 2 reach
    // share 0.5 of grain 11. A negative `ahead` counts as 0.
    if (const float rest = (1 - passed) * dists[i]; !(rest < ahead)) {
        share = passed + (dists[i] > 0 && ahead > 0 ? ahead / dists[i] : 0);
    } else {
        ahead -= rest;
        grain = Next(grain);
        for (int steps = 0; ahead > dists[static_cast<std::size_t>(grain)] && steps < Count(); ++steps) {
            ahead -= dists[static_cast<std::size_t>(grain)];
            grain = Next(grain);
        }
        i = static_cast<std::size_t>(grain);
        share = dists[i] > 0 ? ahead / dists[i] : 0;
    }
    const Vec3 position =
        glm::mix(points[i], points[static_cast<std::size_t>(Next(grain))], std::clamp(share, 0.0f, 1.0f));
    return {position, leftExtents[i], rightExtents[i], perps[i], curves[i]};
}

RespawnPlace Circuit::GetRespawnPosition(float trackDist) const {
    const RoutePoint here = GetPositionOnRoute(trackDist, 0);
    // `left` is negative, so the same product leads to either side.
    const float edge = std::abs(here.left) > std::abs(here.right) ? here.left : here.right;
    return {here.position + here.across * edge + Vec3(0, 2, 0), Vec3(-here.across.z, 0, here.across.x)};
}

void Circuit::SetEdges(int grain, Vec3 left, Vec3 right) {
    constexpr float Narrowest = 0.1f; // nothing divides by a width of 0
    const std::size_t i = Wrapped(grain);
    leftEdge[i] = left;
    rightEdge[i] = right;
    leftExtents[i] = -std::max(Narrowest, glm::distance(left, points[i]));
    rightExtents[i] = std::max(Narrowest, glm::distance(right, points[i]));
}

float Circuit::ComputeDistsAndDeltas() {
    double length = 0;
    for (std::size_t i = 0; i < points.size(); ++i) {
        deltas[i] = points[(i + 1) % points.size()] - points[i];
        perps[i] = RightOf(deltas[i]);
        dists[i] = glm::length(deltas[i]);
        length += dists[i];
    }
    return static_cast<float>(length);
}

// Smoothed over six grains.
void Circuit::ComputeCurves() {
    constexpr int Reach = 3;
    const auto unit = [&](int grain) {
        const std::size_t i = Wrapped(grain);
        return dists[i] > 0 ? deltas[i] / dists[i] : Vec3(0);
    };
    for (int grain = 0; grain < Count(); ++grain) {
        float length = 0;
        for (int near = -Reach; near < Reach; ++near)
            length += dists[Wrapped(grain + near)];
        // Six grains of 4 units that turn by 12 degrees give 0.5 * 12 / 24 = 0.25, times the
        // modifier.
        const float turn = SignedAngle(unit(grain - Reach), unit(grain + Reach));
        curves[Wrapped(grain)] =
            length > 0 ? curveModifiers[Wrapped(grain + Reach)] * 0.5f * turn / length : 0;
    }
}
