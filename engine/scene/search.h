// Searches for objects and components, each in a fixed order. They look at inactive objects too unless they
// are told otherwise, and pass over what is being destroyed. In the whole world the scene comes first, top
// object by top object, then what is kept across scenes. What is needed often is better found once and held.
#pragma once
#include "engine/scene/world.h"

// Depth first: the object itself, then all below its first child, then all below the second ...
Ref<Object> Find(World& world, std::string_view name, Among among = Among::All);
Ref<Object> Find(Object& top, std::string_view name, Among among = Among::All);

// Children first, then in the same way below the first child, below the second ... An object does not find
// itself; the whole world does find its top objects.
Ref<Object> FindBreadthFirst(World& world, std::string_view name);
Ref<Object> FindBreadthFirst(Object& top, std::string_view name);

// From a top object down: "Screen_Title/Hor group/Label". Object::Child does so from an object.
Ref<Object> FindPath(World& world, std::string_view path);

Ref<Object> FindTagged(World& world, std::string_view tag, Among among = Among::Active);
List<Ref<Object>> FindAllTagged(World& world, std::string_view tag, Among among = Among::Active);
bool TagExists(World& world, std::string_view tag); // whether anything ever had it

// The nearest on the way up, or the first on the way down; the object itself counts.
Component* ComponentAbove(Object& from, const TypeInfo& type);
Component* ComponentBelow(Object& top, const TypeInfo& type, Among among);
template <class T> Ref<T> InParents(Object& from) {
    return static_cast<T*>(ComponentAbove(from, typeOf<T>));
}
template <class T> Ref<T> Below(Object& top, Among among = Among::All) {
    return static_cast<T*>(ComponentBelow(top, typeOf<T>, among));
}

// All components of a type in the order of the tree, or the first of them.
template <class T> List<Ref<T>> FindAll(World& world, Among among = Among::Active) {
    List<Ref<T>> all = world.Scene().GetAll<T>(among);
    const List<Ref<T>> kept = world.Kept().GetAll<T>(among);
    all.insert(all.end(), kept.begin(), kept.end());
    return all;
}
template <class T> Ref<T> FindFirst(World& world, Among among = Among::Active) {
    const Ref<T> found = Below<T>(world.Scene(), among);
    return found ? found : Below<T>(world.Kept(), among);
}
