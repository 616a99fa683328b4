#include "game/ui/widgets/mesh_feeds.h"

void IndexedMeshFeed::Refresh() {
    const int index = content->AsInt(), count = static_cast<int>(meshes.size());
    if (index == cachedIndex || count == 0)
        return;
    cachedIndex = index;
    meshFilter->mesh = meshes[static_cast<std::size_t>((index % count + count) % count)];
}

void IndexedMeshFeed::Describe(Type<IndexedMeshFeed>& type) {
    type.base<Feed>().field("meshes", &IndexedMeshFeed::meshes);
    type.link("meshFilter", &IndexedMeshFeed::meshFilter, Link::Here);
}

void MeshFeed::Refresh() {
    if (!Inert())
        meshFilter->mesh = family + content->As<std::string>();
}

void MeshFeed::Describe(Type<MeshFeed>& type) {
    type.base<Feed>()
        .link("meshFilter", &MeshFeed::meshFilter, Link::Here)
        .field("family", &MeshFeed::family);
}

void MaterialFeed::OnCreated() {
    if (!master)
        mats = std::make_shared<List<std::string>>(meshRenderer->materials);
}

void MaterialFeed::Refresh() {
    if (Inert())
        return;
    if (master)
        mats = master->mats;
    if (!mats)
        return;
    if (const std::string material = content->As<std::string>(); !material.empty()) {
        const auto part = static_cast<std::size_t>(std::max(materialIndex, 0));
        if (part >= mats->size()) // until now the last one went on to here
            mats->resize(part + 1, mats->empty() ? material : mats->back());
        (*mats)[part] = material;
    }
    meshRenderer->materials = *mats;
}

void MaterialFeed::Describe(Type<MaterialFeed>& type) {
    type.base<Feed>().field("master", &MaterialFeed::master);
    type.link("meshRenderer", &MaterialFeed::meshRenderer, Link::Here);
    type.field("materialIndex", &MaterialFeed::materialIndex);
}
