// Cars by name, in the game's units: pieces of an era, and liveries for it.
#pragma once
#include "engine/stage/stage.h"

namespace art {
// "car/twenties/body": also front-wing, rear-wing, front-wheel, rear-wheel, steering, driver, and for wheels
// that turn too fast for the eye front-wheel-fast, rear-wheel-fast. Two simpler ones hang on each.
// "car/twenties/front-wheel+Hard" is one with such a tyre; there are Soft, Hard and Wet.
// "car/twenties/helmet/0" to "helmet/5" are worn over the driver's, in the colours of "helmet/0" to "helmet/61".
// "car/twenties.1/body" and "car/twenties.2/body" have the era's other shells, as do their liveries.
ArtSource::Recipe<Mesh> FindCarMesh(const std::string& name);
// The same points for who draws nothing: without the light on them, and nothing simpler hangs on them.
ArtSource::Recipe<Mesh> FindCarForm(const std::string& name);
// Begins to make it. A second body means a field of cars: then all liveries are begun too.
void ExpectCarMesh(const std::string& name);

// "livery/twenties/0" to "livery/twenties/9": a team's picture, and the material that wears it.
// "livery/twenties/3+ADA" has these letters on the helmet.
// "livery/twenties/own0" to "own4": patterns for two colours, _LiveryCol_A and _LiveryCol_B, with room for
// four decals: projectionDataA to projectionDataD.
ArtSource::Recipe<Texture> FindLivery(const std::string& name);
ArtSource::Recipe<Material> FindLiveryMaterial(const std::string& name);
// The same without its pictures, for who draws nothing.
ArtSource::Recipe<Material> FindBareLivery(const std::string& name);
} // namespace art
