// People by name, in the game's units: pieces of heads, helmets, bodies, and what they wear.
#pragma once
#include "engine/stage/stage.h"

namespace art {
// "person/skull/0" to "person/skull/11", "person/hair/bob", "person/helmet/7" ...: people.cpp has the lists.
// The second part of each mesh is a line around it, for the material "ink".
ArtSource::Recipe<Mesh> FindPersonMesh(const std::string& name);
void ExpectPersonMesh(const std::string& name); // begins to make it, on a thread

// "skin/0", "hair/0" and so on, "person/paint" for small things, "ink".
ArtSource::Recipe<Texture> FindPersonPicture(const std::string& name);
ArtSource::Recipe<Material> FindPersonMaterial(const std::string& name);
} // namespace art
