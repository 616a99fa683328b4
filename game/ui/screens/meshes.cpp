/*
 * Takes meshes from art, from a template or from several shapes, and puts them on a canvas or into
 * one shape; the rollout switches whole objects instead. HUDMesh only provides `sourceMesh`,
 * shared or freshly turned, and leaves the drawing to UIMesh. Merging happens once, at the start,
 * and cannot be undone, because the source shapes are destroyed. MeshRollout hides its targets
 * when created and brings them back frame by frame until it switches itself off.
 */
#include "game/ui/screens/meshes.h"
#include "engine/stage/stage.h"

// ---- flat on a canvas ----

void UIMesh::Describe(Type<UIMesh>& type) {
    type.base<Graphic>().field("mesh", &UIMesh::mesh).field("colour", &UIMesh::colour);
}

void UIMesh::OnCreated() {
    if (!mesh.empty())
        sourceMesh = Owner().InWorld().Use<Stage>().FindMesh(mesh, &Owner());
}

bool UIMesh::Changed() {
    // The pointer alone would miss a mesh that was changed in place, so its version is compared as
    // well.
    const std::uint64_t version = sourceMesh ? sourceMesh->Version() : 0;
    return seen.Differs(std::tie(sourceMesh, version, colour, tint, texture));
}

void UIMesh::Draw(Pen& pen) {
    if (!sourceMesh)
        return;
    const Ref<Rect> rect = Owner().Get<Rect>();
    // A pivot of 0.5, 0.5 in a size of 200 x 100 puts the mesh's origin at 100, 50.
    const Vec2 middle = rect ? rect->hold.pivot * pen.size : Vec2(0), white = pen.Plain();
    const Colour own = pen.Resolve(colour);
    const Colour all{own.red * tint.red, own.green * tint.green, own.blue * tint.blue,
                     own.alpha * tint.alpha};
    const auto& corners = sourceMesh->corners;
    // Only the first part is drawn: parts[0] is where its corners end. Without parts all corners
    // count, and the loop leaves out an incomplete last triangle.
    const std::size_t end = sourceMesh->parts.empty() ? corners.size() : sourceMesh->parts[0];
    for (std::size_t i = 0; i + 2 < end; i += 3) {
        std::array<Vec2, 3> places, spots;
        for (std::size_t k = 0; k < 3; ++k) {
            const MeshPoint& point = sourceMesh->points.at(corners[i + k]);
            // Depth is dropped here and nothing sorts by it, so triangles go to the pen in the
            // mesh's own order.
            places[k] = middle + Vec2(point.at);
            spots[k] = HasOwnLook() ? point.texture : white;
        }
        pen.PutTriangle(places, spots, {all, all, all});
    }
}

void HUDMesh::Describe(Type<HUDMesh>& type) {
    type.base<UIMesh>().field("originalTemplate", &HUDMesh::originalTemplate);
    type.field("xVector", &HUDMesh::xVector).field("yVector", &HUDMesh::yVector);
    type.field("zVector", &HUDMesh::zVector).operation("CacheMesh", &HUDMesh::CacheMesh);
}

void HUDMesh::CacheMesh() {
    const Ref<Shape> shape = originalTemplate ? originalTemplate->Get<Shape>() : Ref<Shape>();
    const std::shared_ptr<Mesh> source = shape ? shape->GetMesh() : nullptr;
    if (!source)
        return;
    // A copy, because the template's shape goes on using the mesh as it is.
    const auto turned = std::make_shared<Mesh>(*source);
    // Each new coordinate is the point's extent along one axis: with axes (0, 0, 1), (0, 1, 0) and
    // (-1, 0, 0) the point (1, 2, 3) becomes (3, 2, -1).
    for (MeshPoint& point : turned->points)
        point.at = {glm::dot(point.at, xVector), glm::dot(point.at, yVector), glm::dot(point.at, zVector)};
    // The map holds weak pointers, so a turned mesh lives only as long as somebody holds it.
    cachedMeshes[std::string(originalTemplate->GetName().Text())] = sourceMesh = turned;
}

void HUDMesh::OnCreated() {
    // A name not seen before gets an empty entry here, whose lock() gives null and so leads to
    // CacheMesh. UIMesh::OnCreated is not called, so `mesh` is not looked up.
    if (originalTemplate)
        sourceMesh = cachedMeshes[std::string(originalTemplate->GetName().Text())].lock();
    if (!sourceMesh)
        CacheMesh();
}

// ---- merged ----

void MeshMash::SerialisedMeshData::Describe(Type<SerialisedMeshData>& type) {
    type.field("target", &SerialisedMeshData::target).field("mesh", &SerialisedMeshData::mesh);
}

void MeshMash::Describe(Type<MeshMash>& type) {
    type.field("serialisedMeshData", &MeshMash::serialisedMeshData);
}

void MeshMash::OnStarted() {
    for (const SerialisedMeshData& data : serialisedMeshData)
        Merge(data);
}

void MeshMash::Merge(const SerialisedMeshData& data) {
    const auto merged = std::make_shared<Mesh>();
    // Goes from the world into the target's space: with the target at x = 10 and a source at x =
    // 12, neither turned nor scaled, the source's origin lands at x = 2.
    const glm::mat4 toTarget = glm::inverse(data.target->Owner().Matrix());
    for (std::size_t i = 0; i < data.mesh.size(); ++i) {
        const Ref<Shape> source = data.mesh[i];
        const std::shared_ptr<Mesh> mesh = source ? source->GetMesh() : nullptr;
        if (!mesh)
            continue;
        merged->Append(*mesh,
                       i < data.transform.size() ? data.transform[i] : toTarget * source->Owner().Matrix());
        source->Owner().Switch(true); // others may stand on it
        source->Destroy();
    }
    // Both come after the last Append, so that they take in the whole mesh.
    merged->Measure();
    merged->Changed();
    data.target->SetMesh(merged);
}

// ---- a few at a time ----

void MeshRollout::Describe(Type<MeshRollout>& type) {
    type.field("targets", &MeshRollout::targets);
}

void MeshRollout::RollUp() {
    targets.clear();
    index = 0;
    RollUp(Owner());
}

// All of a level before what is below the first of them.
void MeshRollout::RollUp(Object& node) {
    // Only what is on gets taken, so the rollout never switches on an object that was off before.
    // Its children are still searched below.
    for (const auto& child : node.Children())
        if (const Ref<Shape> shape = child->Get<Shape>(); shape && shape->On() && child->Switched()) {
            targets.push_back(*child);
            child->Switch(false);
        }
    for (const auto& child : node.Children())
        RollUp(*child);
}

void MeshRollout::OnCreated() {
    // Targets named in content are used as they stand; nothing is switched off for them here.
    if (targets.empty())
        RollUp();
}

void MeshRollout::OnFrame() {
    // 25 targets take three frames, 10, 10 and 5, and the third also switches this component off.
    // A target that is gone still uses up its turn.
    const int end = std::min(index + PerFrame, static_cast<int>(targets.size()));
    for (; index < end; ++index)
        if (const Ref<Object>& target = targets[static_cast<std::size_t>(index)])
            target->Switch(true);
    if (index >= static_cast<int>(targets.size()))
        Switch(false);
}
