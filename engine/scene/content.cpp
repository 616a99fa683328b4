#include "engine/scene/content.h"

bool Content::Has(std::string_view name) const {
    return loader && loader->Has(name);
}

Loader& Content::Reader() const {
    if (!loader)
        throw Fault("this world has no content");
    return *loader;
}
