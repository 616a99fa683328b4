// Turns the text of a circuit into all that can be seen of it, and into plain data to drive on.
#pragma once
#include "art/circuit/circuit.h"
#include "art/circuit/theme.h"
#include "engine/stage/scenery.h"
#include "engine/stage/track_plan.h"

namespace art {
std::shared_ptr<Scenery> BuildScenery(Circuit circuit);
std::shared_ptr<TrackPlan> BuildPlan(const Circuit& circuit);
// What stands on the horizon of such a place, for a window that looks along -z.
Mesh HillsBefore(const Theme& theme);
void WearPaint(Scenery& scenery); // the pictures that built things show
} // namespace art
