// Who builds which set.
#pragma once
#include "art/kit/base.h"
#include "engine/stage/scenery.h"

namespace art {
constexpr float PodiumFloor = 0.37f; // metres above the ground

std::shared_ptr<Scenery> BuildGarage();
std::shared_ptr<Mesh> BuildPodium();
std::shared_ptr<Mesh> BuildFlag();
std::shared_ptr<Mesh> BuildFlagStand();
std::shared_ptr<Mesh> BuildCrewSide(int team);
std::shared_ptr<Mesh> BuildCrewFront(int team);
} // namespace art
