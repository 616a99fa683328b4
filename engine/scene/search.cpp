/*
 * Walks the object trees of a world to find objects by name, path or tag, and components by type.
 * Searches by name or tag first ask the world's own records whether a walk can find anything, then
 * put a question to one object after another. Two walks do the work: First goes depth first, and
 * ChildrenFirst looks at all direct children before it goes deeper.
 */
#include "engine/scene/search.h"

namespace {
// The first object that a question is answered with yes for: itself, then child by child.
template <class Question> Object* First(Object& top, const Question& question) {
    // A dying object hides its whole subtree, not just itself.
    if (top.Doomed())
        return nullptr;
    if (question(top))
        return &top;
    for (std::size_t i = 0; i < top.Children().size(); ++i)
        if (Object* found = First(*top.Children()[i], question))
            return found;
    return nullptr;
}

// Kept objects are asked only when the entire scene has no answer.
template <class Question> Object* First(World& world, const Question& question) {
    Object* found = First(world.Scene(), question);
    return found ? found : First(world.Kept(), question);
}

// Most searches for nobody end here.
bool Somebody(const World& world, Name name) {
    // World counts the bearers of a name, so this costs no walk. Templates count too, so a yes
    // does not promise a find.
    return name && world.Named(name);
}

auto Called(Name name, Among among) {
    // Captured by value, since the question outlives this call's parameters.
    return [=](const Object& object) {
        return object.GetName() == name && (among == Among::All || object.Active());
    };
}

auto WithTag(Name tag, Among among) {
    return
        [=](const Object& object) { return object.Tag() == tag && (among == Among::All || object.Active()); };
}

Object* AmongChildren(Object& top, Name name) {
    for (auto& child : top.Children())
        if (child->GetName() == name && !child->Doomed())
            return child.get();
    return nullptr;
}

// This is not level by level: if B holds D, D holds X, and B's next sibling C also holds an X, the
// one under D is found first, although it lies deeper.
Object* ChildrenFirst(Object& top, Name name) {
    if (Object* child = AmongChildren(top, name))
        return child;
    for (auto& child : top.Children())
        if (Object* found = child->Doomed() ? nullptr : ChildrenFirst(*child, name))
            return found;
    return nullptr;
}
} // namespace

Ref<Object> Find(World& world, std::string_view name, Among among) {
    const Name known = Name::Known(name);
    return Somebody(world, known) ? First(world, Called(known, among)) : nullptr;
}

Ref<Object> Find(Object& top, std::string_view name, Among among) {
    const Name known = Name::Known(name);
    return Somebody(top.InWorld(), known) ? First(top, Called(known, among)) : nullptr;
}

Ref<Object> FindBreadthFirst(Object& top, std::string_view name) {
    const Name known = Name::Known(name);
    return Somebody(top.InWorld(), known) ? ChildrenFirst(top, known) : nullptr;
}

Ref<Object> FindBreadthFirst(World& world, std::string_view name) {
    const Name known = Name::Known(name);
    if (!Somebody(world, known))
        return {};
    // Top objects of both trees come before anything deeper in either, so a kept top object wins
    // over one of the same name further down in the scene.
    for (Object* top : {&world.Scene(), &world.Kept()})
        if (Object* found = AmongChildren(*top, known))
            return found;
    for (Object* top : {&world.Scene(), &world.Kept()})
        if (Object* found = ChildrenFirst(*top, known))
            return found;
    return {};
}

Ref<Object> FindPath(World& world, std::string_view path) {
    const Ref<Object> found = world.Scene().Child(path);
    return found ? found : world.Kept().Child(path);
}

Ref<Object> FindTagged(World& world, std::string_view tag, Among among) {
    const Name known = Name::Known(tag);
    // Tagged remembers tags that nobody has any more, so the walk may still end with null.
    return known && world.Tagged(known) ? First(world, WithTag(known, among)) : nullptr;
}

List<Ref<Object>> FindAllTagged(World& world, std::string_view tag, Among among) {
    List<Ref<Object>> all;
    const Name known = Name::Known(tag);
    const auto wanted = WithTag(known, among);
    // A tag that was never used gives an empty list without a walk.
    if (known && world.Tagged(known))
        for (Object* top : {&world.Scene(), &world.Kept()})
            top->Walk([&](Object& object) {
                if (wanted(object))
                    all.push_back(object);
            });
    return all;
}

bool TagExists(World& world, std::string_view tag) {
    const Name known = Name::Known(tag);
    return known && world.Tagged(known);
}

Component* ComponentAbove(Object& from, const TypeInfo& type) {
    // Starts at `from` itself and does not ask whether objects are active, so a component on an
    // inactive parent is found as well.
    for (Object* object = &from; object; object = object->Parent().Get())
        if (Component* part = object->FindComponent(type))
            return part;
    return nullptr;
}

Component* ComponentBelow(Object& top, const TypeInfo& type, Among among) {
    // First answers with the object, not the component, so the component is looked up once more
    // below. An object that fails the test is still searched further down.
    const Object* found = First(top, [&](const Object& object) {
        return (among == Among::All || object.Active()) && object.FindComponent(type);
    });
    return found ? found->FindComponent(type) : nullptr;
}
