// Small pictures that are thrown about: spray, splashes, sparks, grit, grass.
#pragma once
#include "engine/stage/stage.h"

ArtSource::Recipe<Texture> FindSpeck(const std::string& name); // empty for a name that is not in the table
