// Shoulders for faces on screens, and whole bodies for podiums. Both wear suits: a row of colours, of which
// the first three are the team's, and the last quarter runs from white to black.
#pragma once
#include "art/people/clay.h"

namespace art {
enum Pose { Standing, Cheering, OneFist, Lifting, Clapping, PoseCount };
void AddShoulders(Mesh& mesh);
void AddBody(Mesh& mesh, int pose); // the head belongs to its top; its soles lie at `Soles`
constexpr float Soles = -8.19f;
} // namespace art
