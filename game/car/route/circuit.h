// The lap as the cars see it: a closed row of grains, each about 4 units from the next. A track distance
// counts grains from the start line and goes on growing lap after lap; below 0 a car stands behind the line.
//
//     Vec3 place = Waypoint::track->GetTrackDist(position, placeBefore); // sideways, along, share of the
//     width
#pragma once
#include "engine/base/values.h"

// What lies a way ahead on a circuit.
struct RoutePoint {
    Vec3 position;     // on the centre line
    float left, right; // from the centre line to the edges; left is negative
    Vec3 across;       // unit vector to the right
    float curve;       // half degrees of turn a unit; positive bends right
};

struct RespawnPlace {
    Vec3 position, forward;
};

// One array a quantity, all of one length.
class Circuit {
public:
    explicit Circuit(int count);

    std::vector<Vec3> points, leftEdge, rightEdge;
    std::vector<Vec3> deltas;                   // to the next point
    std::vector<Vec3> perps;                    // unit vectors to the right of it
    std::vector<float> curves;                  // as in RoutePoint
    std::vector<float> leftCurves, rightCurves; // what the author says of corners: 0 or less, 0 or more
    std::vector<float> dists;                   // lengths of the deltas
    std::vector<float> leftExtents, rightExtents;
    std::vector<float> curveModifiers;

    int Count() const { return static_cast<int>(points.size()); }
    int Next(int grain) const { return grain + 1 < Count() ? grain + 1 : 0; }
    int Previous(int grain) const { return grain > 0 ? grain - 1 : Count() - 1; }
    int Grain(float trackDist) const; // the grain in which a track distance lies, whatever the lap

    // x: units right of the centre line; y: track distance; z: -1 on the left edge, 1 on the right one.
    // Only y of `currentDist` counts: where the search begins, and the lap.
    Vec3 GetTrackDist(Vec3 position, Vec3 currentDist) const;
    float GetCurve(float trackDist) const { return curves[static_cast<std::size_t>(Grain(trackDist))]; }
    void GetLeftRightCurve(float trackDist, float& left, float& right) const;
    Vec3 GetTrackDirection(float trackDist) const {
        return deltas[static_cast<std::size_t>(Grain(trackDist))];
    }
    RoutePoint GetPositionOnRoute(float trackDist, float ahead) const; // `ahead` in units
    RespawnPlace GetRespawnPosition(float trackDist) const;            // above the wider edge

    void SetEdges(int grain, Vec3 left, Vec3 right); // its point must stand already
    float ComputeDistsAndDeltas();                   // answers the length of the lap in units
    void ComputeCurves();

private:
    std::size_t Wrapped(int grain) const;
};

Vec3 RightOf(Vec3 direction);          // level unit vector; 0 for a direction without length
float SignedAngle(Vec3 from, Vec3 to); // degrees; positive to the right
