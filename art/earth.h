// The earth as a ball of radius 1, for the globe of the career's races.
#pragma once
#include "engine/stage/stage.h"

namespace art {
// "earth"; empty for any other name.
ArtSource::Recipe<Mesh> FindEarth(const std::string& name);
ArtSource::Recipe<Texture> FindEarthPicture(const std::string& name);
ArtSource::Recipe<Material> FindEarthMaterial(const std::string& name);
} // namespace art
