/*
 * Finds the mesh and materials that a shape names, and finds them again when the names change. A
 * material goes through Find, which fills one slot for each part; Shared, SetShared and Own then
 * read or change that slot. The slot's `own` flag tells whether its material may be changed
 * without touching other shapes.
 */
#include "engine/stage/shape.h"
#include "engine/stage/stage.h"

std::shared_ptr<Mesh> Shape::GetMesh() {
    if (given)
        return given;
    if (foundName != mesh) {
        foundName = mesh;
        found = mesh.empty() ? nullptr : Owner().InWorld().Use<Stage>().FindMesh(mesh, &Owner());
    }
    return found;
}

void Shape::SetMesh(std::shared_ptr<Mesh> now) {
    given = std::move(now);
}

// A mesh whose `parts` holds 2 entries counts as 3; no mesh counts as 0.
std::size_t Shape::Parts() {
    const std::shared_ptr<Mesh> shown = GetMesh();
    return shown ? shown->parts.size() + 1 : 0;
}

// A name that content or code has changed since counts; a material that was set by hand stays.
Shape::Slot& Shape::Find(std::size_t part) {
    static const std::string none;
    if (slots.size() <= part)
        slots.resize(part + 1);
    Slot& slot = slots[part];
    // With two names, part 5 takes the second one, index 1.
    const std::string& name = materials.empty() ? none : materials[std::min(part, materials.size() - 1)];
    if (!slot.material || slot.name != name) {
        slot.name = name;
        slot.own = name.empty();
        if (slot.own) {
            slot.material = std::make_shared<Material>();
            slot.material->name = Owner().GetName().Text();
        } else
            slot.material = Owner().InWorld().Use<Stage>().FindMaterial(name, &Owner());
    }
    return slot;
}

std::shared_ptr<Material> Shape::Shared(std::size_t part) {
    return Find(part).material;
}

void Shape::SetShared(std::size_t part, std::shared_ptr<Material> material) {
    // Find runs first so that the slot already carries the present name; otherwise the next lookup
    // would replace the material set here.
    Slot& slot = Find(part);
    // Cleared even when null leaves the old material in place, so the next Own makes a fresh copy.
    slot.own = false;
    if (material)
        slot.material = std::move(material);
}

Material& Shape::Own(std::size_t part) {
    Slot& slot = Find(part);
    // Copies only once: later calls return the same material until the name changes or SetShared
    // clears the flag.
    if (!slot.own)
        slot.material = std::make_shared<Material>(*slot.material);
    slot.own = true;
    return *slot.material;
}

void Shape::OnEnabled() {
    Stage& stage = Owner().InWorld().Use<Stage>();
    Enter(stage.shapes, this);
    stage.Expect(*this);
}

void Shape::OnDisabled() {
    Leave(Owner().InWorld().Use<Stage>().shapes, this);
}

void Shape::Describe(Type<Shape>& type) {
    type.field("mesh", &Shape::mesh).field("materials", &Shape::materials);
    type.field("colour", &Shape::colour).field("gloss", &Shape::gloss);
    type.field("shadow", &Shape::shadow).field("farthest", &Shape::farthest);
}
