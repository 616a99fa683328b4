#include "engine/render/draw_list.h"
#include <algorithm>

void DrawList::Clear() {
    static std::uint64_t rounds = 1; // lists may take turns with the same meshes
    round = ++rounds;
    for (std::vector<Batch>& batches : seen)
        batches.clear();
    shading.clear();
    instances.clear();
    clouds.clear();
    glows.clear();
    puffs.clear();
    sprites.clear();
    ribbons.clear();
    glowingRibbons.clear();
    placed.clear();
}

void DrawList::Join(MeshBuffer::Joined& joined, int coat, std::vector<Batch>& batches, const MeshBuffer& mesh,
                    const Instance& instance) {
    if (joined.round != round || joined.slot != coat) {
        joined = {round, coat, batches.size()};
        batches.push_back({&mesh, nullptr, 0, mesh.Corners(), 0, 0, 0, 0});
    }
    ++batches[joined.batch].copies;
    placed.push_back({coat, joined.batch, instance});
}

void DrawList::Add(int coat, const MeshBuffer& mesh, const Instance& instance, float share) {
    std::vector<Batch>& batches = seen[static_cast<std::size_t>(coat)];
    if (share >= 1)
        return Join(mesh.seen, coat, batches, mesh, instance);
    const auto corners = static_cast<std::size_t>(static_cast<float>(mesh.Corners()) * share) / 3 * 3;
    batches.push_back({&mesh, nullptr, 0, corners, 0, 0, 0, 1});
    placed.push_back({coat, batches.size() - 1, instance});
}

void DrawList::Add(int coat, const MeshBuffer& mesh, const Instance& instance, const Material* material,
                   std::size_t from, std::size_t corners, float away) {
    std::vector<Batch>& batches = seen[static_cast<std::size_t>(coat)];
    batches.push_back({&mesh, material, from, corners, away, material ? material->order : 0, 0, 1});
    placed.push_back({coat, batches.size() - 1, instance});
}

void DrawList::Shade(const MeshBuffer& mesh, const Instance& instance) {
    Join(mesh.shading, -1, shading, mesh, instance);
}

// Each batch gets its run of instances.
void DrawList::Sort() {
    std::size_t next = 0;
    const auto give = [&next](std::vector<Batch>& batches) {
        for (Batch& batch : batches) {
            batch.first = next;
            next += batch.copies;
            batch.copies = 0;
        }
    };
    for (std::vector<Batch>& batches : seen)
        give(batches);
    give(shading);
    instances.resize(next);
    for (const Placed& each : placed) {
        Batch& batch =
            each.coat < 0 ? shading[each.batch] : seen[static_cast<std::size_t>(each.coat)][each.batch];
        instances[batch.first + batch.copies++] = each.instance;
    }
    for (std::size_t coat = 0; coat < seen.size(); ++coat)
        if (Coats::Get(static_cast<int>(coat)).blend != Blend::None)
            std::ranges::sort(seen[coat], [](const Batch& a, const Batch& b) {
                return a.order != b.order ? a.order < b.order
                       : a.away != b.away ? a.away > b.away
                                          : a.first < b.first;
            });
    std::ranges::sort(puffs, [](const Puffs& a, const Puffs& b) {
        return a.away != b.away ? a.away > b.away : a.first < b.first;
    });
}
