#include "engine/stage/types.h"
#include "engine/stage/film.h"
#include "engine/stage/landscape.h"
#include "engine/stage/parade.h"
#include "engine/stage/particles.h"
#include "engine/stage/placard.h"
#include "engine/stage/shape.h"
#include "engine/stage/stage.h"
#include "engine/stage/trail.h"

namespace {
template <class T>
std::string Missing(const ArtSource::Shelf<T>& shelf, const std::string& name, const char* what) {
    const bool there = name.empty() || !shelf || Stage::Knows(shelf, name);
    return there ? "" : std::string("there is no ") + what + " '" + name + "'";
}

const ArtSource& ArtFor(const Component& component) {
    return component.Owner().InWorld().Use<Stage>().art;
}
} // namespace

void AddStageTypes(Types& types) {
    types.add<Camera, Light, Sky, Landscape, Shape, Particles, Trail, Placard, Film, Parade>();
    types.check<Shape>([](Shape& shape) {
        std::string wrong = Missing(ArtFor(shape).mesh, shape.mesh, "mesh");
        for (const std::string& name : shape.materials)
            if (wrong.empty())
                wrong = Missing(ArtFor(shape).material, name, "material");
        return wrong;
    });
    types.check<Particles>(
        [](Particles& each) { return Missing(ArtFor(each).texture, each.texture, "texture"); });
    types.check<Placard>(
        [](Placard& each) { return Missing(ArtFor(each).texture, each.texture, "texture"); });
    types.check<Landscape>(
        [](Landscape& each) { return Missing(ArtFor(each).scenery, each.scenery, "scenery"); });
    types.check<Sky>([](Sky& sky) {
        std::string wrong;
        for (const std::string* name : {&sky.from, &sky.to, &sky.lowFrom, &sky.lowTo})
            if (wrong.empty())
                wrong = Missing(ArtFor(sky).daylight, *name, "daylight");
        return wrong;
    });
}
