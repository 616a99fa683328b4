// Strips along the circuit and its pit lane, as meshes: on the road for the racing line, or as small as a
// map.
#pragma once
#include "engine/scene/component.h"
#include "engine/stage/mesh.h"

class Circuit;
struct TrackSpeeds;

class TrackMap : public Component {
public:
    // None until the track is built; then "R_RacingLine" is raised.
    std::shared_ptr<Mesh> mapMesh, pitMesh;
    std::shared_ptr<Mesh>
        bypassPitMesh;            // the part of the lap that the pit lane leaves out, faint at both ends
    float trackWidth = 0.6f;      // half the width of the strip, units
    float mapSize = 0;            // units that the longest extent takes; 0: as large as the world
    bool debugExtentView = false; // from edge to edge instead
    bool colouriseCurves = false; // in the colours of the speeds that are possible, as TrackSpeeds has them
    bool conform = false;         // lies on the road, whatever its shape
    float uvScale = 4;            // units after which the texture begins anew, about

    // Up to a grain before `end`; the whole loop for a `start` below 0. The strip lies in x and y, its height
    // along -z.
    std::shared_ptr<Mesh> GenerateMesh(const Circuit& circuit, const TrackSpeeds* speeds, int start = -1,
                                       int end = 0);

    void OnFrame() override;
    static void Describe(Type<TrackMap>& type);

private:
    struct Frame {
        Vec3 middle{0};
        float scale = 1;
    } frame;
    void FindFrame(const Circuit& circuit);
    Vec3 OnRoad(Vec3 point) const;
    Vec3 OnMap(Vec3 point) const;
};
