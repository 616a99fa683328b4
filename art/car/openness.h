// How much sky each point sees goes into its alpha. The whole is looked at from `views` sides as a small
// picture of depths; what is hidden from a side gets no light from there.
#pragma once
#include "art/kit/base.h"

namespace art {
struct PlacedMesh {
    Mesh* mesh;
    Vec3 at;
    bool bake;
};
void BakeOpenness(const std::vector<PlacedMesh>& parts, int views = 48, float cell = 0.03f);
} // namespace art
