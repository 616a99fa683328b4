// Puts a place that art knows by name into the scene: a circuit with all that stands around it. One a scene.
#pragma once
#include "engine/scene/object.h"
#include "engine/stage/scenery.h"
#include "engine/stage/track_plan.h"

class Landscape : public Component {
public:
    std::string
        scenery; // "valdor", or one of its variants: "valdor alt", "valdor mirror", "valdor mirror alt"

    std::shared_ptr<const Scenery> Get();     // built on first use
    std::shared_ptr<const TrackPlan> Track(); // null where there is no circuit
    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<Landscape>& type);

private:
    std::shared_ptr<Scenery> built;
    std::shared_ptr<TrackPlan> track;
    std::string builtName, trackName;
};
