// Feeds that show meshes and materials, by the names that art knows.
#pragma once
#include "engine/stage/shape.h"
#include "game/ui/feed.h"
#include <memory>

// One of a row of meshes; numbers beyond an end go on from the other one.
class IndexedMeshFeed : public Feed {
public:
    List<std::string> meshes;
    Ref<Shape> meshFilter;
    static void Describe(Type<IndexedMeshFeed>& type);

protected:
    void Refresh() override;

private:
    int cachedIndex = -1;
};

class MeshFeed : public Feed {
public:
    Ref<Shape> meshFilter;
    std::string family; // what the name begins with, when the data knows only the rest
    static void Describe(Type<MeshFeed>& type);

protected:
    void Refresh() override;
};

// The material of one part of a mesh. Several feeds for one mesh name the first of them as their master.
class MaterialFeed : public Feed {
public:
    Ref<MaterialFeed> master;
    Ref<Shape> meshRenderer;
    int materialIndex = 0;
    void OnCreated() override;
    static void Describe(Type<MaterialFeed>& type);

protected:
    void Refresh() override;

private:
    std::shared_ptr<List<std::string>> mats;
};
