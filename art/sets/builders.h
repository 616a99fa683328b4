// Who builds which set.
#pragma once
#include "art/kit/base.h"
#include "engine/stage/scenery.h"

namespace art {
constexpr float PodiumFloor = 0.37f; // metres above the ground

struct Theme;
std::shared_ptr<Scenery> BuildGarage();
// What lies before that door, from `wall` on along -z: the lane, its wall, and the country behind.
void BuildForecourt(Scenery& to, const Theme& theme, float wall);
std::shared_ptr<Mesh> BuildPodium();
std::shared_ptr<Mesh> BuildPodiumNumbers();
std::shared_ptr<Mesh> BuildFans(int group);
std::shared_ptr<Mesh> BuildBottle();
std::shared_ptr<Mesh> BuildTyre();
std::shared_ptr<Mesh> BuildArm();
std::shared_ptr<Mesh> BuildCloth();
std::shared_ptr<Mesh> BuildBeam();
std::shared_ptr<Mesh> BuildFlag();
std::shared_ptr<Mesh> BuildFlagStand();
std::shared_ptr<Mesh> BuildCrewSide(int team);
std::shared_ptr<Mesh> BuildCrewLeft(int team);
std::shared_ptr<Mesh> BuildCrewGuns(int team);
std::shared_ptr<Mesh> BuildCrewFront(int team);
std::shared_ptr<Mesh> BuildCrewBoard(int team);
std::shared_ptr<Mesh> BuildCrewHose(int team);
std::shared_ptr<Mesh> BuildCrewCheer(int team);
std::shared_ptr<Mesh> BuildSocket();
std::shared_ptr<Mesh> BuildBoard(int go); // 0: stop
} // namespace art
