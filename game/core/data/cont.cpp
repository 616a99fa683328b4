#include "game/core/data/cont.h"

AnyRef OfType(const Provider& provider, const TypeInfo& type) {
    auto* component = dynamic_cast<Component*>(provider.Object());
    return component && component->Info().Is(type) ? AnyRef(component) : AnyRef();
}

AnyRef OnlyOfType(const Provider& provider, const TypeInfo& type) {
    const AnyRef object = OfType(provider, type);
    if (provider && !object)
        throw Fault("what is in the box is no " + std::string(type.name));
    return object;
}
