#include "game/presentation/hud/track_map.h"
#include "engine/physics/physics.h"
#include "engine/scene/world.h"
#include "game/car/environment.h"
#include "game/car/layers.h"
#include "game/car/route/waypoint.h"
#include "game/core/flow/ready.h"
#include "game/presentation/hud/map_frame.h"
#include "game/presentation/track_speeds.h"
#include <cmath>

void TrackMap::Describe(Type<TrackMap>& type) {
    type.field("trackWidth", &TrackMap::trackWidth).field("mapSize", &TrackMap::mapSize);
    type.field("debugExtentView", &TrackMap::debugExtentView).field("uvScale", &TrackMap::uvScale);
    type.field("colouriseCurves", &TrackMap::colouriseCurves).field("conform", &TrackMap::conform);
}

void TrackMap::OnFrame() {
    static const bool& speedsKnown = ReadySteady::State("R_TrackSpeeds");
    if (!Waypoint::track || !MRC::Environment::inst || !speedsKnown)
        return;
    FindFrame(*Waypoint::track);
    mapMesh = GenerateMesh(*Waypoint::track, colouriseCurves ? &TrackSpeeds::lap : nullptr);
    if (Waypoint::pit && Waypoint::pit->Count() > 1) {
        pitMesh = GenerateMesh(*Waypoint::pit, colouriseCurves ? &TrackSpeeds::pits : nullptr);
        if (conform)
            bypassPitMesh =
                GenerateMesh(*Waypoint::track, nullptr, Waypoint::pitStartGrain, Waypoint::pitEndGrain);
    }
    ReadySteady::Go("R_RacingLine");
    Switch(false); // a track does not change
}

void TrackMap::FindFrame(const Circuit& circuit) {
    frame = {};
    if (mapSize <= 0)
        return;
    const MapFrame map = MapFrame::Of(circuit.points);
    frame = {map.middle, mapSize / map.length};
    MRC::Environment::inst->trackMiddle = map.middle;
    MRC::Environment::inst->invTrackScale = 1 / map.length;
    Owner().turn = {0, 0, map.angle};
}

Vec3 TrackMap::OnRoad(Vec3 point) const {
    constexpr float Above = 4, Reach = 8;
    const auto hit =
        Owner().InWorld().Use<Physics>().Ray(point + Vec3(0, Above, 0), {0, -1, 0}, Reach, 1 << Layer::Track);
    return hit ? hit->point : point;
}

Vec3 TrackMap::OnMap(Vec3 point) const {
    const Vec3 way = (point - frame.middle) * frame.scale;
    return {way.x, way.z, -way.y};
}

std::shared_ptr<Mesh> TrackMap::GenerateMesh(const Circuit& circuit, const TrackSpeeds* speeds, int start,
                                             int end) {
    const int grains = circuit.Count(), first = std::max(start, 0);
    const int count = start < 0 ? grains : (end - start + grains) % grains;
    const auto grain = [&](int i) { return static_cast<std::size_t>((first + i) % grains); };
    float length = 0;
    for (int i = 0; i < count; ++i)
        length += circuit.dists[grain(i)];
    const float repeats = std::max(std::floor(length / uvScale), 1.0f);

    auto mesh = std::make_shared<Mesh>();
    float along = 0;
    for (int i = 0; i <= count; ++i) {
        const std::size_t at = grain(i);
        const Vec3 across = RightOf(circuit.deltas[at]) * trackWidth;
        const Vec3 right = debugExtentView ? circuit.rightEdge[at] : circuit.points[at] + across,
                   left = debugExtentView ? circuit.leftEdge[at] : circuit.points[at] - across;
        Colour colour;
        if (speeds)
            colour = {speeds->empty[at] / 255, speeds->half[at] / 255, speeds->full[at] / 255, 1};
        else if (start >= 1)
            colour.alpha = static_cast<float>(12 * std::min({i, count - i, 10})) / 255;
        const float u = length > 0 ? along / length * repeats : 0;
        mesh->Add(OnMap(conform ? OnRoad(right) : right), {0, 0, -1}, colour,
                  {u, 0}); // the road may be banked
        mesh->Add(OnMap(conform ? OnRoad(left) : left), {0, 0, -1}, colour, {u, 1});
        along += circuit.dists[at];
    }
    for (int i = 0; i < count; ++i) {
        const auto corner = static_cast<std::uint32_t>(2 * i);
        mesh->AddTriangle(corner, corner + 1, corner + 2);
        mesh->AddTriangle(corner + 2, corner + 1, corner + 3);
    }
    mesh->radius = 100'000; // never left out: it runs all round the track
    mesh->Changed();
    return mesh;
}
