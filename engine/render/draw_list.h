// What a view shows: meshes by coat, each with its copies, and flat pictures. Its memory is kept from view to
// view.
#pragma once
#include "engine/render/coats.h"
#include "engine/render/mesh_buffer.h"

struct Speck {
    glm::vec4 place, colour; // place.w: half its size, metres
    float turn = 0;          // radians
};

struct DrawList {
    struct Batch {
        const MeshBuffer* mesh;
        const Material* material; // null for sceneries, and for cars in their liveries
        std::size_t from, corners;
        float away; // metres, of see-through ones
        int order;  // of these too
        std::size_t first, copies;
    };
    std::vector<std::vector<Batch>> seen{static_cast<std::size_t>(Coats::Count())};
    std::vector<Batch> shading;
    std::vector<Instance> instances; // batch by batch, after Sort
    std::vector<Speck> clouds, glows;
    struct Puffs {
        Texture* texture;
        bool glows;
        float away;
        std::size_t first, count;
    };
    std::vector<Puffs> puffs; // in sprites
    std::vector<Speck> sprites;
    std::vector<MeshPoint> ribbons, glowingRibbons; // three points a triangle, in metres

    void Clear();
    // share: the part of its triangles that is drawn.
    void Add(int coat, const MeshBuffer& mesh, const Instance& instance, float share = 1);
    void Add(int coat, const MeshBuffer& mesh, const Instance& instance, const Material* material,
             std::size_t from, std::size_t corners, float away);
    void Shade(const MeshBuffer& mesh, const Instance& instance);
    void Sort();

private:
    struct Placed {
        int coat; // -1: a shadow
        std::size_t batch;
        Instance instance;
    };
    void Join(MeshBuffer::Joined& joined, int coat, std::vector<Batch>& batches, const MeshBuffer& mesh,
              const Instance& instance);
    std::vector<Placed> placed;
    std::uint64_t round = 1;
};
