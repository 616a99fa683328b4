// The words of all sponsors in one picture: five columns of ten, counted from the upper left.
#pragma once
#include "engine/stage/texture.h"

namespace art {
std::shared_ptr<Texture> Sponsors(); // its lowest row is the last of sponsors
} // namespace art
