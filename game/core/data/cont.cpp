#include "game/core/data/cont.h"

namespace {
// Asked for a hundred times in each step: a cast takes ten times as long as a look at what it said before.
Component* ComponentIn(const Provider& provider) {
    Thing* const thing = provider.Object();
    if (!thing)
        return nullptr;
    static std::unordered_map<const std::type_info*, bool> components;
    const auto [known, fresh] = components.try_emplace(&typeid(*thing));
    if (fresh)
        known->second = dynamic_cast<Component*>(thing) != nullptr;
    return known->second ? static_cast<Component*>(thing) : nullptr;
}
} // namespace

AnyRef OfType(const Provider& provider, const TypeInfo& type) {
    Component* const component = ComponentIn(provider);
    return component && component->Info().Is(type) ? AnyRef(component) : AnyRef();
}

AnyRef OnlyOfType(const Provider& provider, const TypeInfo& type) {
    const AnyRef object = OfType(provider, type);
    if (provider && !object)
        throw Fault("what is in the box is no " + std::string(type.name));
    return object;
}
