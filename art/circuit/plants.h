// Plants and stones: solid shapes, nothing see-through. Points with alpha 255 take the tint of their copy.
#pragma once
#include "art/kit/base.h"

namespace art {
enum Plant { spruce, pine, oak, birch, bush, stone, palm, cypress, cactus, scrub, plantKinds };

// level: 0 close by, 1 near, 2 in a grove, 3 in a far grove.
Mesh Grow(int kind, int level);

// What is bright and looks up lies under snow, whatever tint its copy has.
void SnowOn(Mesh& plant);

// Three blades of grass; tufts are merged by cell.
void Tuft(Mesh& mesh, Vec3 place, float high, u8vec4 colour, float lamp, Random& random);
} // namespace art
