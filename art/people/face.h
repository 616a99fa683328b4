// Faces. All lengths are shares of half a head's width; a head is about 2.7 high, its middle is at 0, and it
// looks along z. The front of all faces is alike, so that every pair of glasses and every beard fits
// everybody.
#pragma once
#include "art/people/clay.h"

namespace art {
constexpr int SkullCount = 12; // men's, then women's
constexpr int MoodCount = 7;

float Head(Vec3 place, int skull);     // without nose and ears
float Front(Vec3 place);               // what is the same for all
float Cranium(Vec3 place, float more); // `more` is how far outside

void AddSkull(Mesh& mesh, int skull);
void AddEyes(Mesh& mesh, bool large);
void AddLids(Mesh& mesh, int mood, bool large);
void AddBrows(Mesh& mesh, int mood, bool thick);
void AddMouth(Mesh& mesh, int mood, bool lips);

// Colours of small things, by a row of the picture "person/paint" and a share of its length. Along a row they
// follow each other without a blur, so that a surface shows clean edges wherever its share runs past them.
enum class Paint { Eye, Mouth, Lips, Metal, Dark, White, Gold, Red, Blue, Yellow, Green, Wood };
constexpr int PaintRows = 12, PaintSteps = 8;
inline Vec2 Pick(Paint row, float share = 0.5f) {
    return {clamp(share, 0.01f, 0.99f), (float(row) + 0.5f) / PaintRows};
}
std::shared_ptr<Texture> PaintPicture();
} // namespace art
