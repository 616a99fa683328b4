// Resamples the stretches between waypoints into grains of equal length.
#include "engine/base/log.h"
#include "game/car/environment.h"
#include "game/car/route/waypoint.h"
#include <cmath>

namespace {
struct Stretch {
    Waypoint* from;
    Route* route;
};

// Walks along the samples of stretches that follow one another. The last one only closes the row.
class Walk {
public:
    explicit Walk(const std::vector<Stretch>& stretches) : stretches(stretches) {}

    // To the last sample before `target`. Calls `enter` with the number of each stretch that it steps onto.
    template <class Enter> void To(double target, Enter&& enter) {
        while (stretch + 1 < stretches.size() && passed + Here().dist[sample] <= target) {
            passed += Here().dist[sample];
            if (++sample == Waypoint::Granularity) {
                sample = 0;
                ++stretch;
                enter(stretch);
            }
        }
        const float length = Here().dist[sample];
        share = length > 0 ? std::clamp(static_cast<float>((target - passed) / length), 0.0f, 1.0f) : 0;
    }

    const Route& Here() const { return *stretches[stretch].route; }
    int Sample() const { return static_cast<int>(sample); }
    // A quantity between this sample and the one after it.
    template <class Row> Vec3 Between(Row&& row) const {
        const bool ends = sample + 1 == Waypoint::Granularity;
        const Route& after = ends ? *stretches[std::min(stretch + 1, stretches.size() - 1)].route : Here();
        return glm::mix(row(Here())[sample], row(after)[ends ? 0 : sample + 1], share);
    }
    float CurveModifier(float atStart) const {
        return Mix(atStart, Here().dest->curveModifier,
                   static_cast<float>(sample) / static_cast<float>(Waypoint::Granularity));
    }
    const Stretch& Current() const { return stretches[stretch]; }

private:
    const std::vector<Stretch>& stretches;
    std::size_t stretch = 0, sample = 0;
    double passed = 0;
    float share = 0;
};

const std::vector<Vec3>& Centre(const Route& route) {
    return route.path;
}

std::vector<Stretch> Ring(Waypoint& finishLine) {
    constexpr std::size_t Most = 10'000;
    std::vector<Stretch> ring;
    Waypoint* point = &finishLine;
    do {
        ring.push_back({point, &point->next});
        point = &*point->next.dest;
        if (ring.size() > Most)
            throw Fault("the waypoints of the track do not lead back to the finish line");
    } while (point != &finishLine);
    return ring;
}

double Length(const std::vector<Stretch>& stretches) {
    double length = 0;
    for (const Stretch& each : stretches)
        length += each.route->fullDist;
    return length;
}

void BuildTrack(Circuit& track, const std::vector<Stretch>& ring) {
    std::vector<Stretch> closed = ring;
    closed.push_back(ring.front());
    Walk walk(closed);
    const double length = Length(ring);
    for (int grain = 0; grain < track.Count(); ++grain) {
        const auto i = static_cast<std::size_t>(grain);
        walk.To(length * grain / track.Count(),
                [&](std::size_t stretch) { closed[stretch].from->normalisedStartGrain = grain; });
        track.points[i] = walk.Between(Centre);
        track.SetEdges(grain, walk.Between([](auto& route) -> auto& { return route.GetLeftEdge(); }),
                       walk.Between([](auto& route) -> auto& { return route.GetRightEdge(); }));
        Waypoint::GetCornerStrength(walk.Here().cornerStrength, walk.Here().dest->next.cornerStrength,
                                    walk.Sample(), track.leftCurves[i], track.rightCurves[i]);
        track.curveModifiers[i] = walk.CurveModifier(walk.Current().from->curveModifier);
    }
}

// Each stretch keeps the curvatures of the grains that lie on it.
void ShareCurves(const Circuit& track, const std::vector<Stretch>& ring) {
    double stretches = 0, grains = 0;
    std::size_t grain = 0;
    for (const Stretch& each : ring) {
        stretches += each.route->fullDist;
        each.route->curve.clear();
        while (grains < stretches && each.route->curve.size() < track.curves.size()) {
            each.route->curve.push_back(track.curves[grain]);
            grains += track.dists[grain];
            grain = (grain + 1) % track.curves.size();
        }
    }
}

// The pit lane: from where it leaves the ring to where it is back, and the stretch after that.
std::vector<Stretch> PitLane(const std::vector<Stretch>& ring) {
    const auto onRing = [&](const Waypoint* point) {
        return std::ranges::any_of(ring, [&](const Stretch& each) { return each.from == point; });
    };
    for (const Stretch& each : ring) {
        if (!each.from->pitlane.dest)
            continue;
        std::vector<Stretch> lane{{each.from, &each.from->pitlane}};
        while (!onRing(lane.back().route->dest.Get())) {
            Waypoint& point = *lane.back().route->dest;
            lane.push_back({&point, &point.next});
            if (lane.size() > 1000)
                throw Fault("the pit lane does not lead back to the track");
        }
        for (const Stretch& part : lane)
            part.route->curveModifierCache = part.from->curveModifier;
        Waypoint& back = *lane.back().route->dest;
        lane.push_back({&back, &back.next});
        return lane;
    }
    return {};
}

// The grains between entry and exit follow the pit lane, so that a car has comparable distances on both.
void BuildPit(Circuit& pit, const std::vector<Stretch>& lane) {
    constexpr std::size_t None = -1;
    std::size_t slowFrom = None, slowTo = None; // stretches of the part with a speed limit
    for (std::size_t i = 1; i + 1 < lane.size(); ++i) {
        if (slowFrom == None && lane[i].from->isPitLane)
            slowFrom = i;
        else if (slowFrom != None && slowTo == None && !lane[i].from->isPitLane)
            slowTo = i;
    }
    const int start = Waypoint::pitStartGrain = lane.front().from->normalisedStartGrain;
    const int end = Waypoint::pitEndGrain = lane.back().from->normalisedStartGrain;
    int& slowStart = Waypoint::slowStartGrain = -1;
    int& slowEnd = Waypoint::slowEndGrain = -1;
    const int count = end - start + (end < start ? pit.Count() : 0);
    const double length = Length(lane) - lane.back().route->fullDist;

    Walk walk(lane);
    for (int step = 0; step < std::max(count, 1); ++step) {
        const int grain = (start + step) % pit.Count();
        const auto i = static_cast<std::size_t>(grain);
        walk.To(length * step / std::max(count, 1), [&](std::size_t stretch) {
            if (slowStart < 0 && slowFrom != None && stretch >= slowFrom)
                slowStart = grain;
            else if (slowEnd < 0 && slowTo != None && stretch >= slowTo)
                slowEnd = grain;
        });
        pit.points[i] = walk.Between(Centre);
        pit.SetEdges(grain, walk.Between([](auto& route) -> auto& { return route.leftEdge; }),
                     walk.Between([](auto& route) -> auto& { return route.rightEdge; }));
        pit.curveModifiers[i] = step == 0 ? 1 : walk.CurveModifier(walk.Here().curveModifierCache);
    }
    if (slowEnd < 0)
        slowEnd = end;
}

float Finish(Circuit& circuit) {
    const float length = circuit.ComputeDistsAndDeltas();
    circuit.ComputeCurves();
    return length;
}
} // namespace

void BuildCircuits(Waypoint& finishLine) {
    const std::vector<Stretch> ring = Ring(finishLine);
    const int count = static_cast<int>(Length(ring) * Waypoint::GrainsAUnit);
    if (count < 8)
        throw Fault("the track is too short for a lap");
    Waypoint::startFinish = finishLine;
    finishLine.normalisedStartGrain = 0;
    auto track = std::make_unique<Circuit>(count);
    BuildTrack(*track, ring);
    auto pit = std::make_unique<Circuit>(*track);
    std::ranges::fill(pit->curveModifiers, 1.0f);
    const float length = Finish(*track);
    ShareCurves(*track, ring);
    if (const std::vector<Stretch> lane = PitLane(ring); !lane.empty()) {
        BuildPit(*pit, lane);
        Finish(*pit);
    } else { // no pit lane: nothing slow, and the same way as the track
        Waypoint::pitStartGrain = Waypoint::slowStartGrain = count - 1;
        Waypoint::slowEndGrain = Waypoint::pitEndGrain = 0;
        *pit = *track;
    }
    if (Ref<MRC::Environment> environment = MRC::Environment::inst)
        environment->SetLap(count, length);
    const std::pair<const char*, int> told[] = {{"Track Grain Count: ", count},
                                                {"Pit Start Grain: ", Waypoint::pitStartGrain},
                                                {"Slow Start Grain: ", Waypoint::slowStartGrain},
                                                {"Slow End Grain: ", Waypoint::slowEndGrain},
                                                {"Pit End Grain: ", Waypoint::pitEndGrain}};
    for (const auto& [what, grain] : told)
        Log(Level::Information, what + std::to_string(grain));
    Waypoint::track = std::move(track);
    Waypoint::pit = std::move(pit);
}
