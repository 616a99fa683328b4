// Shoulders for faces on screens, and whole bodies for podiums. Both wear suits: a row of colours, of which
// the first three are the team's, and the last quarter runs from white to black.
#pragma once
#include "art/people/clay.h"

namespace art {
enum Pose { Standing, Cheering, OneFist, Lifting, Clapping, Carrying, PoseCount };
void AddShoulders(Mesh& mesh);
// The head belongs to its top; its soles lie at `Soles`. `coarse`: how much larger its triangles are.
void AddBody(Mesh& mesh, int pose, float coarse = 1);
constexpr float Soles = -8.19f;
} // namespace art
