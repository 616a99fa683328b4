// The soft light of a room with many lamps: what stands close to others gets less of it.
#pragma once
#include "art/kit/base.h"

namespace art {
// Cuts large squares up and writes the light to where built things and floors keep that of lamps.
void BakeLight(const std::vector<Mesh*>& built, Mesh* floor = nullptr, float longest = 0.8f);
// For what moves about: lamps shine on all of it alike.
void LightEvenly(Mesh& mesh);
} // namespace art
