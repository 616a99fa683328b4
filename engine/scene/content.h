// Templates from content, for what is made while the game runs:
//
//     Object& card = world.Use<Content>().Make("cards.Event", list);
#pragma once
#include "engine/scene/loader.h"

class Content : public Service {
public:
    explicit Content(World& world) : world(world) {}

    bool Has(std::string_view name) const;
    // Never active and made once: for World::Copy. Throws a Fault when there is no such file.
    Object& Template(std::string_view name) { return Reader().Template(name); }
    // A copy of it, created and enabled on return.
    Object& Make(std::string_view name, Object& parent) { return world.Copy(Template(name), parent); }

    Loader& Reader() const; // throws a Fault in a world without content

private:
    friend class Loader;
    World& world;
    Loader* loader = nullptr;
};
