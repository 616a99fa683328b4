// Makes a circuit drivable: waypoints along its line, a solid ground with its surfaces, garages in the pit
// lane.
#pragma once
#include "engine/stage/track_plan.h"

class Object;

// Everything goes below `parent`, which must not be awake yet or must lie at the world's origin.
void LayTrack(Object& parent, const TrackPlan& plan);

// An empty square of road with its middle at the origin, to try cars on. A box of that size would be too big
// for the wheels' arithmetic.
void LayPlain(Object& parent, float half);
