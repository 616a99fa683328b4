// What a head wears: hair, beards, glasses, caps, helmets.
#pragma once
#include "art/people/face.h"

namespace art {
// "hair/bob", "beard/full": they take the colour of the hair. "hair/bob/hat" is what a hat leaves to be seen.
std::function<void(Mesh&)> FindGrowth(std::string_view name);
// "worn/cap", "worn/glasses": in own colours, of the picture "person/paint".
std::function<void(Mesh&)> FindWorn(std::string_view name);

void AddHelmet(Mesh& mesh, int pattern); // of the HelmetShapes
void AddClosedHelmet(Mesh& mesh);        // with nobody in it, of few triangles: for crews
} // namespace art
