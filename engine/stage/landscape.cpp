#include "engine/stage/landscape.h"
#include "engine/stage/stage.h"

std::shared_ptr<const Scenery> Landscape::Get() {
    if (builtName != scenery) {
        builtName = scenery;
        built = Owner().InWorld().Use<Stage>().FindScenery(scenery, &Owner());
    }
    return built;
}

std::shared_ptr<const TrackPlan> Landscape::Track() {
    if (trackName != scenery) {
        trackName = scenery;
        track = Owner().InWorld().Use<Stage>().FindTrack(scenery, &Owner());
    }
    return track;
}

void Landscape::OnEnabled() {
    Stage& stage = Owner().InWorld().Use<Stage>();
    Enter(stage.landscapes, this);
    stage.Expect(*this);
}

void Landscape::OnDisabled() {
    Leave(Owner().InWorld().Use<Stage>().landscapes, this);
}

void Landscape::Describe(Type<Landscape>& type) {
    type.field("scenery", &Landscape::scenery);
}
