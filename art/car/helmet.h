// Helmets that drivers choose, for single-seaters.
#pragma once
#include "art/car/eras.h"
#include "engine/stage/mesh.h"
#include <memory>

namespace art {
std::shared_ptr<Mesh> OwnHelmet(const Era& era, int pattern); // of the HelmetShapes in art/kit/helmets.h
} // namespace art
