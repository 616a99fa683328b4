#include "game/presentation/hud/hud_map.h"
#include "game/car/environment.h"
#include "game/car/route/circuit.h"
#include "game/car/route/waypoint.h"
#include "game/core/flow/ready.h"
#include "game/events/world_event.h"
#include "game/presentation/hud/map_frame.h"
#include "game/tweaks/screens.h"

void HUDMap::Describe(Type<HUDMap>& type) {
    type.base<Graphic>().field("mapSize", &HUDMap::mapSize).field("trackWidth", &HUDMap::trackWidth);
    type.field("rim", &HUDMap::rim).field("grainStep", &HUDMap::grainStep);
    type.field("colour", &HUDMap::colour).field("edge", &HUDMap::edge);
}

void HUDMap::OnCreated() {
    const auto event = WorldEvent::Current();
    colourBySector = event && event->raceType == "HotLap";
    if (event && event->raceType == "Multiplayer")
        mapSize *= TWK::MultiplayerMapSize;
}

void HUDMap::GenerateMap(const Circuit& circuit, int step) {
    const MapFrame frame = MapFrame::Of(circuit.points);
    mapAngle = frame.angle;
    if (const auto environment = MRC::Environment::inst) {
        environment->trackMiddle = frame.middle;
        environment->invTrackScale = 1 / frame.length;
    }
    verts.clear();
    const int count = circuit.Count();
    int sector = -1;
    for (int grain = 0; grain < count; grain += std::max(step, 1)) {
        const auto i = static_cast<std::size_t>(grain);
        const Vec3 right = RightOf(circuit.deltas[i]);
        const int now = grain * 3 / count;
        verts.push_back({frame.Place(circuit.points[i]), Vec2(right.x, right.z), now != sector});
        sector = now;
    }
}

void HUDMap::OnFrame() {
    if (thisInstanceDone || !Waypoint::track)
        return;
    if (!ReadySteady::Check("R_MapReady")) // withdrawn with each new track
        GenerateMap(*Waypoint::track, grainStep);
    ReadySteady::Go("R_MapReady");
    Owner().turn.z = mapAngle;
    thisInstanceDone = true;
}

bool HUDMap::Changed() {
    return seen.Differs(
        std::tie(mapSize, trackWidth, rim, colour, edge, tint, colourBySector, thisInstanceDone));
}

void HUDMap::Draw(Pen& pen) {
    if (!thisInstanceDone || verts.size() < 3)
        return;
    DrawLine(pen, trackWidth + rim, pen.Resolve(edge) * tint);
    DrawLine(pen, trackWidth, pen.Resolve(colour) * tint);
    if (colourBySector)
        DrawBars(pen);
}

void HUDMap::DrawLine(Pen& pen, float half, Colour own) const {
    const Vec2 middle = pen.size / 2.f;
    const std::array<Colour, 4> all{own, own, own, own};
    for (std::size_t i = 0; i < verts.size(); ++i) {
        const Corner &one = verts[i], &next = verts[(i + 1) % verts.size()];
        const Vec2 at = middle + On(one.at), on = middle + On(next.at);
        const Vec2 left = at - one.across * half, right = at + one.across * half,
                   nextLeft = on - next.across * half, nextRight = on + next.across * half;
        pen.PutFree({left, right, nextRight, nextLeft}, all);
        pen.PutSoftEdge(left, nextLeft, own, own);
        pen.PutSoftEdge(nextRight, right, own, own);
    }
}

void HUDMap::DrawBars(Pen& pen) const {
    constexpr float Thick = 1.5f; // half of it
    const Vec2 middle = pen.size / 2.f;
    const Colour dark = pen.Resolve(edge) * tint;
    for (const Corner& corner : verts) {
        if (!corner.bar)
            continue;
        const Vec2 at = middle + On(corner.at), side = corner.across * trackWidth,
                   along = Vec2(-corner.across.y, corner.across.x) * Thick;
        pen.PutFree({at - side - along, at + side - along, at + side + along, at - side + along},
                    {dark, dark, dark, dark});
    }
}
