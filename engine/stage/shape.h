// Shows a mesh at its object's place.
#pragma once
#include "engine/scene/object.h"
#include "engine/stage/material.h"
#include "engine/stage/mesh.h"

class Shape : public Component {
public:
    std::string mesh;            // a name that art knows; empty: SetMesh gives one
    List<std::string> materials; // names that art knows, one for each part of the mesh; the last one goes on
    Colour colour;               // for those without a material of their own
    float gloss = 0.2f;          // 0 dull to 1 polished
    bool shadow = true;          // throws one
    float farthest = 0;          // units from which it is left out; 0: never

    std::shared_ptr<Mesh> GetMesh();         // null when there is none
    void SetMesh(std::shared_ptr<Mesh> now); // null: that of its name

    // Shared with all who name the same one: a change shows on each of them.
    std::shared_ptr<Material> Shared(std::size_t part = 0);
    void SetShared(std::size_t part, std::shared_ptr<Material> material);
    // A copy for this shape alone, made when first asked for.
    Material& Own(std::size_t part = 0);
    std::size_t Parts();

    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<Shape>& type);

private:
    struct Slot {
        std::shared_ptr<Material> material;
        std::string name; // that it was found by
        bool own = false;
    };
    Slot& Find(std::size_t part);
    std::vector<Slot> slots;
    std::shared_ptr<Mesh> found, given;
    std::string foundName;
};
