// What stands round a car or people in a picture of their own: places without a circuit.
#pragma once
#include "art/kit/base.h"
#include "engine/stage/stage.h"

namespace art {
struct Theme;
// "set/garage": the team's own, open towards +z; a car stands in its middle and looks there.
ArtSource::Recipe<Scenery> FindSet(const std::string& name);
// To be worn with "painted", where there is a landscape.
// "set/podium": three steps before a wall of sponsors; "set/podium-numbers": on those steps. "set/flag" and "set/flag-stand": for the end of a
// race. "crew/side/0" to "crew/front/9": mechanics beside and before a car, in the colours of the ten
// garages; "crew/cheer/0" on: at the wall when somebody finishes.
ArtSource::Recipe<Mesh> FindSetMesh(const std::string& name);
// The garage with its door open: before it lies the pit lane of a circuit in that theme.
std::shared_ptr<Scenery> BuildHome(const Theme& theme, float clouds);
std::shared_ptr<Daylight> HomeLight(const Theme& theme, float clouds); // lamps inside, the weather outside
// "set/garage": no road, but a place that has its own light, of the same name.
ArtSource::Recipe<TrackPlan> FindSetPlan(const std::string& name);
ArtSource::Recipe<Daylight> FindSetLight(const std::string& name);
} // namespace art
