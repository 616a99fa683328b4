// Brings a team's car to its place on the track.
#pragma once
#include "engine/scene/pose.h"

class RacingContext;
class TeamData;
class Vehicle;

// `gridPos` counts from 1. The car is painted, has its driver, a plan for its stops, fuel and tyres.
Vehicle& SpawnAI(TeamData& team, Object& parent, const Pose& slot, int gridPos);
// The car of a local player; fuel and tyres are his own affair.
Vehicle& SpawnPlayer(TeamData& team, Object& parent, const Pose& slot, RacingContext& context);
