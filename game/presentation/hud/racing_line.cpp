#include "game/presentation/hud/racing_line.h"
#include "engine/canvas/canvas.h"
#include "engine/scene/search.h"
#include "engine/scene/world.h"
#include "game/car/vehicle.h"
#include "game/presentation/hud/track_map.h"
#include "game/race/racing_context.h"
#include "game/tweaks/race.h"
#include "game/tweaks/settings.h"

void RacingLine::Describe(Type<RacingLine>& type) {
    type.link("racingContext", &RacingLine::racingContext, Link::Above);
    type.field("sourceMap", &RacingLine::sourceMap);
    type.field("meshRenderer", &RacingLine::meshRenderer)
        .field("bypassRenderer", &RacingLine::bypassRenderer);
    type.field("colourBySpeed", &RacingLine::colourBySpeed);
}

void RacingLine::OnCreated() {
    for (const Ref<Shape>& shape : {meshRenderer, bypassRenderer})
        if (shape)
            shape->Switch(false);
}

Ref<TrackMap> RacingLine::Source() const {
    if (sourceMap)
        return sourceMap;
    const Ref<Object> shared = Find(Owner().InWorld(), "AutoRacingLine");
    return shared ? shared->Get<TrackMap>() : Ref<TrackMap>();
}

bool RacingLine::Wanted() const {
    static const Action toggle = "LineToggle";
    int* const choices[] = {&TWK::RacingLineOpt1, &TWK::RacingLineOpt2, &TWK::RacingLineOpt3,
                            &TWK::RacingLineOpt4};
    int& choice = *choices[std::clamp(racingContext->playerIndex, 0, 3)];
    const bool racing = sourceMap || (racingContext->hudCanvas && racingContext->hudCanvas->Running());
    if (racing && racingContext->player->GetButtonDown(toggle))
        choice = 1 - choice;
    return racing && choice == 1;
}

void RacingLine::OnLate() {
    if (!racingContext || !racingContext->vehicle || !meshRenderer)
        return;
    if (!map)
        map = Source();
    const bool wanted = map && map->mapMesh && Wanted();
    meshRenderer->Switch(wanted);
    if (bypassRenderer)
        bypassRenderer->Switch(wanted && racingContext->shouldPit && map->bypassPitMesh);
    if (!wanted)
        return;
    const bool pits = racingContext->shouldPit && map->pitMesh;
    if (const auto& mesh = pits ? map->pitMesh : map->mapMesh; meshRenderer->GetMesh() != mesh)
        meshRenderer->SetMesh(mesh);
    if (bypassRenderer && bypassRenderer->On() && bypassRenderer->GetMesh() != map->bypassPitMesh)
        bypassRenderer->SetMesh(map->bypassPitMesh);
    if (colourBySpeed)
        TellSpeed();
}

// On the scale of the mesh's colours: the speed as a share of 255, the fuel as one of a full tank.
void RacingLine::TellSpeed() {
    static const Name Speed("_Speed");
    constexpr float Full = 110;
    const Vehicle& car = *racingContext->vehicle;
    const float speed = car.control->speed, share = car.engine->estimatedTopSpeed > 0
                                                        ? Clamp01(speed / car.engine->estimatedTopSpeed)
                                                        : 1;
    meshRenderer->Own().Set(
        Speed, glm::vec4(speed / 255, car.fuelTank->contents / Full, 0.5f - 0.5f * share, share + 1));
}
