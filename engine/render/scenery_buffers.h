// A scenery on the graphics card, and which of it a view needs.
#pragma once
#include "engine/render/draw_list.h"
#include "engine/render/sight.h"
#include "engine/render/textures.h"
#include "engine/stage/quality.h"

class SceneryBuffers {
public:
    SceneryBuffers(const std::shared_ptr<const Scenery>& scenery, MeshBuffers& meshes, Textures& textures);
    SceneryBuffers(const SceneryBuffers&) = delete;
    SceneryBuffers& operator=(const SceneryBuffers&) = delete;

    bool Gone() const { return owner.expired(); }
    bool Is(const Scenery& scenery) const { return owner.lock().get() == &scenery; }
    void Gather(const Sight& sight, const Quality& quality, float lampsOn, DrawList& list) const;
    void GatherStill(DrawList& list) const; // what throws shadows that are drawn once
    glm::mat4 SunOver(Vec3 toSun) const;    // looks along the light on all that counts

    unsigned paint = 0, clouds = 0; // texture arrays that others keep

private:
    struct Part {
        const MeshBuffer* mesh;
        Scenery::Part is;
        Vec3 centre;
        float radius;
    };
    struct Level {
        const MeshBuffer* mesh;
        int coat;
        float from;
    };
    struct Kind {
        std::vector<Level> levels;
        const MeshBuffer* shade;
    };
    struct Copy {
        Instance instance;
        Vec3 centre;
        float radius;
        int kind;
    };
    void GatherCopy(const Copy& copy, const Sight& sight, float detail, bool seen, bool shades,
                    DrawList& list) const;

    std::weak_ptr<const Scenery> owner;
    std::vector<Part> parts; // all lengths in metres
    std::vector<Kind> kinds;
    std::vector<Copy> copies;
    std::vector<Scenery::Group> groups;
    std::vector<Speck> sky;
};
