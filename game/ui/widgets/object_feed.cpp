#include "game/ui/widgets/object_feed.h"
#include "engine/base/log.h"
#include "game/core/tools/search.h"

void ObjectFeed::Refresh() {
    if (Inert())
        return;
    const Ref<Object> model = content->As<Object>();
    if (model && model == cache)
        return;
    cache = model;
    MyExtensions::DestroyChildren(Owner());
    if (model)
        Owner().InWorld().Copy(*model, Owner(), [this](Object& copy) { Strip(copy); });
}

// Before anything in the copy comes to life.
void ObjectFeed::Strip(Object& copy) {
    Log(Level::Information, "Stripping from " + copy.GetName().Text());
    copy.at = copy.turn = Vec3(0);
    for (const std::string& name : objectFilter)
        if (const Ref<Object> part = Find(copy, name))
            part->Destroy();
    copy.Switch(true);
    copy.Walk([this](Object& object) {
        for (const auto& component : object.Components())
            if (std::ranges::count(componentFilter, component->Info().name)) {
                component->Switch(false);
                component->Destroy();
            }
    });
    if (applyLayer)
        MyExtensions::SetLayerRecursively(copy, Owner().layer);
}

void ObjectFeed::Describe(Type<ObjectFeed>& type) {
    type.base<Feed>().field("componentFilter", &ObjectFeed::componentFilter);
    type.field("objectFilter", &ObjectFeed::objectFilter).field("applyLayer", &ObjectFeed::applyLayer);
}
