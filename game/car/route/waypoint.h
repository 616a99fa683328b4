// The points that an author lays along a track, and along its pit lane. When the scene starts, each samples
// the stretch to its successor; in the first frame the one on the finish line joins all of them into two
// circuits.
#pragma once
#include "engine/scene/object.h"
#include "game/car/route/circuit.h"
#include <array>
#include <memory>

class Waypoint;

// Corner strengths at the quarters of a stretch; left-hand corners are negative.
struct CornerStrength {
    float x = 0, y = 0, z = 0, w = 0;
    static void Describe(Type<CornerStrength>& type);
};

// From one waypoint to the next.
struct Route {
    Ref<Waypoint> dest;
    std::vector<Vec3> path, leftEdge, rightEdge; // 64 samples each; the destination itself is not among them
    std::vector<float> dist;                     // from a sample to the one after it
    std::vector<float> curve; // signed curvature: of the samples, and once there are circuits of their grains
    std::vector<float> sampleCurve; // always of the samples
    float fullDist = 0;
    CornerStrength cornerStrength;
    List<Vec3> overrideLeftEdge, overrideRightEdge; // instead of the computed edges
    float curveModifierCache = 1;                   // of the waypoint where a stretch of the pit lane begins

    const std::vector<Vec3>& GetLeftEdge() const {
        return overrideLeftEdge.empty() ? leftEdge : overrideLeftEdge;
    }
    const std::vector<Vec3>& GetRightEdge() const {
        return overrideRightEdge.empty() ? rightEdge : overrideRightEdge;
    }
    static void Describe(Type<Route>& type);
};

class Waypoint : public Component {
public:
    static constexpr int Granularity = 64; // samples of a route

    Route next;             // to the next one of the ring, or of the pit lane
    Route pitlane;          // on the one waypoint where the pit lane leaves the track
    bool isPitLane = false; // in the part with a speed limit
    bool isFinishLine = false;
    float leftExtent = -8, rightExtent = 8; // the track's edges, along the own right axis
    Vec2 leftExtentInOutPerc{100},
        rightExtentInOutPerc{100}; // how far each edge keeps its direction: before, behind
    float curveModifier = 1;
    int normalisedStartGrain = 0;

    // Made by the waypoint on the finish line, and gone with it. Until then there is no track.
    static inline std::unique_ptr<Circuit> track, pit;
    static constexpr double GrainsAUnit = 0.25; // along a lap
    static inline int pitStartGrain = 0, slowStartGrain = 0, slowEndGrain = 0, pitEndGrain = 0;
    static inline Ref<Waypoint> startFinish;
    static void Forget(); // before a race scene is entered

    void ComputeCurve(Route& to);
    static void GetCornerStrength(const CornerStrength& a, const CornerStrength& b, int sample, float& left,
                                  float& right);
    static void LeftRightLerp(float a, float b, float t, float& left, float& right);
    static float AbsLerp(float a, float b, float t); // between magnitudes, with the sign of the value between
    static Vec3 GetPositionOnRoute(float trackDist, float ahead);

    // On the samples instead of the grains. x and z: the place; y: 1 when it lies on a later route; w: its
    // curve.
    std::array<float, 4> GetAtDistFrom(Vec3 position, Vec3 direction, float distance, bool goNext,
                                       bool wantPit);
    float GetMaxCurve(Vec3 position, Vec3 direction, float nearest, float distance, int routesAhead,
                      bool wantPit);

    // Where the track ends from a place sideways, as rays from above find it.
    Vec3 FindTrackEdge(Vec3 position, Vec3 perp) const;
    bool IsTrack(Vec3 position) const;

    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override;
    static void Describe(Type<Waypoint>& type);

private:
    struct Pose {
        Vec3 position, forward, right;
        float depth;
    };
    Pose GetPose() const;
    Route& RouteFor(bool wantPit) { return wantPit && pitlane.dest ? pitlane : next; }
};

// Joins all routes into Waypoint::track and Waypoint::pit. Throws when the ring is not closed.
void BuildCircuits(Waypoint& finishLine);
