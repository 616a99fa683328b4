// Makes meshes of bodies: smooth normals up to a crease, and room for paint.
#pragma once
#include "art/car/body.h"

namespace art {
inline const Vec2 PLAIN(-1, 0), GLOWING(-2, 0); // texture places of what no livery paints

// Room for every painted surface in one square picture; x, y, width, height from 0 to 1.
std::vector<vec4> LayOut(const std::vector<const Body*>& bodies, int pixels);

// Triangles to an indexed mesh. Edges sharper than the crease (a cosine) stay hard.
Mesh Weld(const Body& body, const std::vector<vec4>& rects, int& nextRect, float crease = 0.62f);
} // namespace art
