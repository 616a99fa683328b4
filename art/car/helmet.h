// Helmets that drivers choose, for single-seaters.
#pragma once
#include "art/car/eras.h"
#include "engine/stage/mesh.h"
#include <memory>

namespace art {
// One of the HelmetShapes in art/kit/helmets.h. An open one leaves the letters free that are painted on the
// back of the one below it.
std::shared_ptr<Mesh> OwnHelmet(const Era& era, int pattern, bool open);
} // namespace art
