// All that the world is made of, by name: meshes, textures, materials, daylights, circuits.
#pragma once
#include "engine/stage/stage.h"
#include <optional>

// `read` answers the text of a circuit, "tracks/valdor", or nothing.
// Without a picture, cars are made only as far as the rules read them: a race takes half the memory.
ArtSource MakeWorldArt(std::function<std::optional<std::string>(const std::string& name)> read,
                       bool drawn = true);
