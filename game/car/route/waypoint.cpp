/*
 * Samples the stretch from a waypoint to its successor as Bezier curves, one for the centre line
 * and one for either edge, and answers questions on those samples. OnStarted settles the
 * destination first, because ComputeCurve reads its pose; the first frame of the finish line then
 * calls BuildCircuits. GetAtDistFrom and GetMaxCurve walk from route to route through `dest`,
 * while GetPositionOnRoute needs the finished circuit. IsTrack and FindTrackEdge cast rays and use
 * no samples.
 */
#include "game/car/route/waypoint.h"
#include "engine/physics/physics.h"
#include "engine/scene/world.h"
#include "game/car/layers.h"
#include <cmath>

void CornerStrength::Describe(Type<CornerStrength>& type) {
    type.field("x", &CornerStrength::x).field("y", &CornerStrength::y);
    type.field("z", &CornerStrength::z).field("w", &CornerStrength::w);
}

void Route::Describe(Type<Route>& type) {
    type.field("dest", &Route::dest).field("cornerStrength", &Route::cornerStrength);
    type.field("overrideLeftEdge", &Route::overrideLeftEdge);
    type.field("overrideRightEdge", &Route::overrideRightEdge);
}

void Waypoint::Describe(Type<Waypoint>& type) {
    type.field("next", &Waypoint::next).field("pitlane", &Waypoint::pitlane);
    type.field("isPitLane", &Waypoint::isPitLane).field("isFinishLine", &Waypoint::isFinishLine);
    type.field("leftExtent", &Waypoint::leftExtent).field("rightExtent", &Waypoint::rightExtent);
    type.field("leftExtentInOutPerc", &Waypoint::leftExtentInOutPerc);
    type.field("rightExtentInOutPerc", &Waypoint::rightExtentInOutPerc);
    type.field("curveModifier", &Waypoint::curveModifier);
}

Waypoint::Pose Waypoint::GetPose() const {
    // The axes may carry the scale, so they are normalised; depth keeps the scale along z, which
    // sets how far the curves hold their direction.
    const glm::mat4 matrix = Owner().Matrix();
    return {Vec3(matrix[3]), glm::normalize(Vec3(matrix[2])), glm::normalize(Vec3(matrix[0])),
            Owner().scale.z};
}

// ---- life ----

void Waypoint::OnStarted() {
    if (!next.dest) { // the next sibling; the last one leads back to the first
        const auto siblings = Owner().Parent()->Children();
        std::size_t own = 0;
        while (siblings[own].get() != &Owner())
            ++own;
        // The search ends at the own index, so a waypoint that finds no other among its siblings
        // leads to itself.
        for (std::size_t i = 1; i <= siblings.size() && !next.dest; ++i)
            next.dest = siblings[(own + i) % siblings.size()]->Get<Waypoint>();
    }
    ComputeCurve(next);
    if (pitlane.dest)
        ComputeCurve(pitlane);
}

void Waypoint::OnFrame() {
    if (isFinishLine)
        BuildCircuits(*this);
    Owner().Switch(false); // its work is done
}

void Waypoint::OnDestroyed() {
    // The circuits are shared, so the end of another waypoint must leave them alone.
    if (startFinish == Ref<Waypoint>(this))
        Forget();
}

void Waypoint::Forget() {
    track.reset();
    pit.reset();
    startFinish = {};
}

// ---- sampling ----

namespace {
struct Bow { // a cubic Bezier curve
    Vec3 from, leaving, coming, to;
    Vec3 At(float t) const {
        const float u = 1 - t;
        return u * u * u * from + 3 * u * u * t * leaving + 3 * u * t * t * coming + t * t * t * to;
    }
};
} // namespace

void Waypoint::ComputeCurve(Route& to) {
    const Pose a = GetPose(), b = to.dest->GetPose();
    const Bow centre{a.position, a.position + a.forward * (a.depth * 0.5f),
                     b.position - b.forward * (b.depth * 0.5f), b.position};
    const auto edge = [&](float start, float startHandle, float end, float endHandle) {
        const Vec3 from = a.position + a.right * start, last = b.position + b.right * end;
        // 100 percent gives 0.005 * 100 = 0.5 of the depth, the same handle as on the centre line.
        // y serves the edge that leaves a waypoint, x the edge that arrives.
        return Bow{from, from + a.forward * (a.depth * 0.005f * startHandle),
                   last - b.forward * (b.depth * 0.005f * endHandle), last};
    };
    const Waypoint& dest = *to.dest;
    const Bow left = edge(leftExtent, leftExtentInOutPerc.y, dest.leftExtent, dest.leftExtentInOutPerc.x);
    const Bow right =
        edge(rightExtent, rightExtentInOutPerc.y, dest.rightExtent, dest.rightExtentInOutPerc.x);

    for (auto* places : {&to.path, &to.leftEdge, &to.rightEdge})
        places->resize(Granularity);
    to.dist.resize(Granularity);
    to.curve.assign(Granularity, 0);
    to.fullDist = 0;
    for (std::size_t k = 0; k < Granularity; ++k) {
        // t stops at 63 / 64, as the destination is sample 0 of its own route. `following` does
        // reach t = 1, so the last dist closes the gap and fullDist covers the whole stretch.
        const float t = static_cast<float>(k) / Granularity;
        const Vec3 following = centre.At(static_cast<float>(k + 1) / Granularity);
        to.path[k] = centre.At(t);
        to.leftEdge[k] = left.At(t);
        to.rightEdge[k] = right.At(t);
        to.dist[k] = glm::distance(following, to.path[k]);
        to.fullDist += to.dist[k];
        // A turn needs a sample before it, so the first curve stays 0. Turning 3 degrees before a
        // step of 1 unit gives 1.5.
        if (k > 0 && to.dist[k] > 0)
            to.curve[k] =
                SignedAngle(to.path[k] - to.path[k - 1], following - to.path[k]) * 0.5f / to.dist[k];
    }
    // GetAtDistFrom and GetMaxCurve read this copy, because `curve` later holds values of the
    // grains.
    to.sampleCurve = to.curve;
}

// Parts the signs before mixing, so that a left and a right corner do not cancel: -4 and 2 at half
// way give left -2 and right 1, where a plain mix gives -1.
void Waypoint::LeftRightLerp(float a, float b, float t, float& left, float& right) {
    t = std::clamp(t, 0.0f, 1.0f);
    left = Mix(std::min(a, 0.0f), std::min(b, 0.0f), t);
    right = Mix(std::max(a, 0.0f), std::max(b, 0.0f), t);
}

float Waypoint::AbsLerp(float a, float b, float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    // For -4 and 2 at half way the size is 3 and the plain mix -1, so the answer is -3.
    const float size = Mix(std::abs(a), std::abs(b), t);
    return Mix(a, b, t) >= 0 ? size : -size;
}

void Waypoint::GetCornerStrength(const CornerStrength& a, const CornerStrength& b, int sample, float& left,
                                 float& right) {
    const float keys[] = {a.x, a.y, a.z, a.w, b.x};
    // Sample 24 lies at 24 / 64 * 4 = 1.5, half way from y to z. Sample 64 gives 4; the limit of 3
    // below then keeps `quarter + 1` inside the keys and yields b.x.
    const float place = std::clamp(static_cast<float>(sample) / Granularity, 0.0f, 1.0f) * 4;
    const int quarter = std::min(static_cast<int>(place), 3);
    LeftRightLerp(keys[quarter], keys[quarter + 1], place - static_cast<float>(quarter), left, right);
}

// ---- queries ----

Vec3 Waypoint::GetPositionOnRoute(float trackDist, float ahead) {
    if (!track)
        throw Fault("there is no track yet");
    return track->GetPositionOnRoute(trackDist, ahead).position;
}

namespace {
// The last sample but those beyond `limit`, seen along a direction; sample 0 when all are.
std::size_t SampleBefore(const Route& route, Vec3 position, Vec3 direction, float limit) {
    std::size_t k = Waypoint::Granularity - 1;
    while (k > 0 && glm::dot(route.path[k] - position, direction) > limit)
        --k;
    return k;
}
constexpr std::size_t Last = Waypoint::Granularity - 1;
constexpr int MostRoutes = 1000; // a walk ends here, whatever distance was asked for
} // namespace

std::array<float, 4> Waypoint::GetAtDistFrom(Vec3 position, Vec3 direction, float distance, bool goNext,
                                             bool wantPit) {
    Route* route = &RouteFor(wantPit);
    std::size_t k = SampleBefore(*route, position, direction, 0);
    // No sample of this route lies ahead, so the next route answers. It gets goNext false, which
    // keeps this to a single hand-over.
    if (k == Last && goNext) {
        auto answer = route->dest->GetAtDistFrom(position, direction, distance, false, wantPit);
        answer[1] = 1;
        return answer;
    }
    // Only the first sample is measured along the direction; from there the lengths of the steps
    // are added. From -0.5, with steps of 2 and a distance of 3, the second step runs from 1.5 to
    // 3.5 and the share is 0.75.
    float along = glm::dot(route->path[k] - position, direction), crossed = 0;
    for (int routes = 0;;) {
        const float step = route->dist[k];
        const bool ends = k == Last;
        Route& following = ends ? route->dest->RouteFor(wantPit) : *route;
        const std::size_t after = ends ? 0 : k + 1;
        if (along + step >= distance || routes > MostRoutes) {
            const float share = step > 0 ? std::clamp((distance - along) / step, 0.0f, 1.0f) : 0;
            const Vec3 place = glm::mix(route->path[k], following.path[after], share);
            return {place.x, ends ? 1 : crossed, place.z, following.sampleCurve[after]};
        }
        along += step;
        if (ends) {
            crossed = 1;
            ++routes;
        }
        route = &following;
        k = after;
    }
}

float Waypoint::GetMaxCurve(Vec3 position, Vec3 direction, float nearest, float distance, int routesAhead,
                            bool wantPit) {
    Route* route = &RouteFor(wantPit);
    std::size_t k = SampleBefore(*route, position, direction, nearest);
    // Passes over routes that end before `nearest`, at most `routesAhead` of them.
    while (k == Last && routesAhead-- > 0) {
        route = &route->dest->RouteFor(wantPit);
        k = SampleBefore(*route, position, direction, nearest);
    }
    float along = glm::dot(route->path[k] - position, direction), strongest = route->sampleCurve[k];
    for (int routes = 0; along < distance && routes < MostRoutes;) {
        along += route->dist[k];
        if (k++ == Last) {
            route = &route->dest->RouteFor(wantPit);
            k = 0;
            ++routes;
        }
        // Sizes are compared but the sign is kept: -3 beats 2. The sample at which the distance is
        // reached still counts.
        if (std::abs(route->sampleCurve[k]) > std::abs(strongest))
            strongest = route->sampleCurve[k];
    }
    return strongest;
}

bool Waypoint::IsTrack(Vec3 position) const {
    static const Name tag("Track");
    // The first thing hit on the layer, within 10 units below, must also bear the tag.
    const auto hit = Owner().InWorld().Use<Physics>().Ray(position, {0, -1, 0}, 10, 1 << Layer::Track);
    return hit && hit->collider->Owner().Tag() == tag;
}

// Strides of 3 find the first miss, then five halvings narrow the gap to 3 / 32, about 0.09 units
// for a unit `perp`. The place itself is not tested but taken to be on the track. Rays start 3
// units up and so reach 7 below it, and the answer keeps that raised height.
Vec3 Waypoint::FindTrackEdge(Vec3 position, Vec3 perp) const {
    constexpr float Step = 3, Farthest = 300;
    const Vec3 start = position + Vec3(0, 3, 0);
    float outside = Step;
    while (outside < Farthest && IsTrack(start + perp * outside))
        outside += Step;
    float inside = outside - Step;
    for (int i = 0; i < 5; ++i) {
        const float middle = (inside + outside) / 2;
        (IsTrack(start + perp * middle) ? inside : outside) = middle;
    }
    return start + perp * ((inside + outside) / 2);
}
