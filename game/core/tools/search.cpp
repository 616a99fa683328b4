#include "game/core/tools/search.h"

Ref<Object> MyExtensions::ContainsInChildren(Object& top, std::string_view text) {
    Ref<Object> found;
    top.Walk([&](Object& object) {
        if (!found && object.GetName().Text().find(text) != std::string::npos)
            found = object;
    });
    return found;
}

Ref<Object> MyExtensions::FindSparsePath(World& world, std::initializer_list<std::string_view> names) {
    Ref<Object> found;
    for (const std::string_view& name : names) {
        found = &name == names.begin() ? Find(world, name) : Find(*found, name);
        if (!found)
            break;
    }
    return found;
}

void MyExtensions::DestroyChildren(Object& parent, int first, int last) {
    for (int i = std::min(last, static_cast<int>(parent.Children().size()) - 1); i >= std::max(first, 0); --i)
        parent.Children()[static_cast<std::size_t>(i)]->Discard();
}

void MyExtensions::SetLayerRecursively(Object& top, int layer) {
    top.Walk([layer](Object& object) { object.layer = layer; });
}
