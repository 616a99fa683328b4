// Meshes off the usual path: flat on a canvas, merged into one, or brought in a few at a time.
#pragma once
#include "engine/canvas/graphic.h"
#include "engine/stage/shape.h"
#include <map>

// A mesh as a flat picture, in units of the canvas round the rectangle's pivot, whatever the rectangle's
// size.
class UIMesh : public Graphic {
public:
    std::string mesh;                 // a name that art knows; empty: `sourceMesh` is given by code
    std::shared_ptr<Mesh> sourceMesh; // none: nothing
    Tone colour;
    void OnCreated() override;
    bool Changed() override;
    bool InAtlas() const override { return !HasOwnLook(); }
    void Draw(Pen& pen) override;
    static void Describe(Type<UIMesh>& type);

private:
    Seen<std::shared_ptr<Mesh>, std::uint64_t, Tone, Colour, std::shared_ptr<Texture>> seen;
};

// The same of a template's shape, seen from any side. All who show one template share what was made of it.
class HUDMesh : public UIMesh {
public:
    Ref<Object> originalTemplate;
    Vec3 xVector{1, 0, 0}, yVector{0, 1, 0},
        zVector{0, 0, 1}; // of the mesh, to the right, up and towards the eye
    static inline std::map<std::string, std::weak_ptr<Mesh>, std::less<>> cachedMeshes; // by template
    void CacheMesh();
    void OnCreated() override;
    static void Describe(Type<HUDMesh>& type);
};

// Groups of meshes that never move against each other become one each when the scene starts.
class MeshMash : public Component {
public:
    struct SerialisedMeshData {
        Ref<Shape> target;                // gets the merged mesh
        List<Ref<Shape>> mesh;            // lose theirs
        std::vector<glm::mat4> transform; // to the target, one each; fewer: as they stand
        static void Describe(Type<SerialisedMeshData>& type);
    };
    List<SerialisedMeshData> serialisedMeshData;
    void OnStarted() override;
    static void Describe(Type<MeshMash>& type);

private:
    static void Merge(const SerialisedMeshData& data);
};

// Switches many shapes on, ten a frame, so that a scene does not build them all at once.
class MeshRollout : public Component {
public:
    static constexpr int PerFrame = 10;
    List<Ref<Object>> targets;
    int index = 0; // the next one
    void RollUp(); // takes what is below it, switched off from now on
    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<MeshRollout>& type);

private:
    void RollUp(Object& node);
};
