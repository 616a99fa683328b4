// Which shapes, placards, particles and trails a view needs.
#pragma once
#include "engine/render/draw_list.h"
#include "engine/render/sight.h"
#include "engine/render/textures.h"
#include "engine/stage/landscape.h"
#include "engine/stage/particles.h"
#include "engine/stage/placard.h"
#include "engine/stage/shape.h"
#include "engine/stage/stage.h"
#include "engine/stage/trail.h"

class Gatherer {
public:
    // `square` is what placards show themselves on; there may be no landscape.
    Gatherer(Stage& stage, MeshBuffers& meshes, Skins& skins, Landscape* landscape, Mesh& square)
        : stage(stage), meshes(meshes), skins(skins), landscape(landscape), square(square) {}
    // `stands`: objects whose insides belong to a canvas. With `only` nothing but what lies below that one.
    void Gather(const Sight& sight, DrawList& list, std::span<const Object* const> stands = {},
                const Object* only = nullptr);
    glm::vec4 RoadUnder(Vec3 place); // height = x + y * X + z * Z, metres

private:
    int CoatOf(const Shape& shape, const Material& material) const;
    void AddShape(Shape& shape, const Sight& sight, DrawList& list);
    void AddPlacard(Placard& placard, const Sight& sight, DrawList& list);
    void AddParticles(const Particles& particles, const Sight& sight, DrawList& list);
    void AddTrail(Trail& trail, const Sight& sight, DrawList& list);

    Stage& stage;
    MeshBuffers& meshes;
    Skins& skins;
    Landscape* landscape;
    Mesh& square;
    std::size_t guess = 0; // of the road's spot near the last shape
};
