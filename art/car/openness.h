// How much sky each point sees goes into its alpha. The whole is looked at from `views` sides as a small
// picture of depths; what is hidden from a side gets no light from there. `cell` is the size of its points,
// and `slack` how deep the surface itself may lie in them, both in metres.
#pragma once
#include "art/kit/base.h"

namespace art {
struct PlacedMesh {
    Mesh* mesh;
    Vec3 at;
    bool bake;
};
void BakeOpenness(const std::vector<PlacedMesh>& parts, int views = 48, float cell = 0.03f,
                  float slack = 0.035f);
} // namespace art
