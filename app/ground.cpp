#include "app/ground.h"
#include "engine/physics/physics.h"
#include "engine/stage/stage.h"

void OfferGround(World& world) {
    world.Use<Physics>().findMesh =
        [&world](const std::string& name) -> std::shared_ptr<const CollisionMesh> {
        const std::size_t slash = name.rfind('/');
        Stage& stage = world.Use<Stage>();
        const std::string scenery = name.substr(0, slash);
        if (slash == name.npos || !Stage::Knows(stage.art.track, scenery))
            return nullptr;
        const std::shared_ptr<TrackPlan> track = stage.FindTrack(scenery);
        const TrackPlan::Ground* ground = track ? track->Find(name.substr(slash + 1)) : nullptr;
        auto mesh = std::make_shared<CollisionMesh>(); // without triangles where the circuit has none of it
        if (ground) {
            mesh->points = ground->points;
            mesh->corners = ground->corners;
        }
        return mesh;
    };
}
