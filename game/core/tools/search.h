// Searches by the names that game code uses. They look at inactive objects too; engine/scene/search.h tells
// their orders and has more.
#pragma once
#include "engine/scene/copy.h"
#include "engine/scene/search.h"
#include <climits>

namespace MyExtensions {

inline Ref<Object> FindInChildren(Object& top, std::string_view name) {
    return Find(top, name);
}
inline Ref<Object> FindInChildrenBreadthFirst(Object& top, std::string_view name) {
    return FindBreadthFirst(top, name);
}
inline Ref<Object> FindEvenInactive(World& world, std::string_view name) {
    return Find(world, name);
}
inline Ref<Object> FindEvenInactiveBreadthFirst(World& world, std::string_view name) {
    return FindBreadthFirst(world, name);
}
inline bool DoesTagExist(World& world, std::string_view tag) {
    return TagExists(world, tag);
}
Ref<Object> ContainsInChildren(Object& top, std::string_view text); // the first whose name has the text in it
// The first name anywhere, each further one somewhere below the one before.
Ref<Object> FindSparsePath(World& world, std::initializer_list<std::string_view> names);

template <class T> Ref<T> GetComponentInChild(Object& top, std::string_view name) {
    const Ref<Object> child = Find(top, name);
    return child ? child->Get<T>() : Ref<T>();
}
// On the child or below it, among what is active.
template <class T> Ref<T> GetComponentUnderChild(Object& top, std::string_view name) {
    const Ref<Object> child = Find(top, name);
    return child ? Below<T>(*child, Among::Active) : Ref<T>();
}
// Of every object with that name.
template <class T> List<Ref<T>> GetComponentsInChildren(Object& top, std::string_view name) {
    List<Ref<T>> found;
    const Name known = Name::Known(name);
    top.Walk([&](Object& object) {
        if (const Ref<T> part = object.GetName() == known ? object.Get<T>() : Ref<T>())
            found.push_back(part);
    });
    return found;
}
template <class T> Ref<T> GetComponentInParentEvenInactive(Object& from) {
    return InParents<T>(from);
}

// Those from `first` to `last`. They leave the parent at once.
void DestroyChildren(Object& parent, int first = 0, int last = INT_MAX);
void SetLayerRecursively(Object& top, int layer);

} // namespace MyExtensions

namespace MyUtils {
// Copies all fields, when both are of the very same type; else answers none and changes nothing.
template <class T> Ref<T> GetCopyOf(T& component, Component& other) {
    if (&component.Info() != &other.Info())
        return {};
    CopyFields(component, other);
    return component;
}
} // namespace MyUtils
