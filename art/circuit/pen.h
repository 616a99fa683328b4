// Draws built things: boxes and panels in a local frame, painted with one of the layers.
#pragma once
#include "art/circuit/layers.h"

namespace art {
struct Pen {
    Mesh* m;
    mat4 f{1}; // x along the front, y up, z towards the road
    Vec3 At(Vec3 p) const { return Vec3(f * vec4(p, 1)); }
    Pen Moved(Vec3 by, float turn = 0) const { return {m, rotate(translate(f, by), turn, {0, 1, 0})}; }
    void Panel(Vec3 a, Vec3 b, Vec3 c, Vec3 d, int colour, int layer = plain, vec4 uv = {0, 0, 1, 1});
    // Upright picture in the plane z, readable from +z.
    void Sheet(float x0, float y0, float x1, float y1, float z, int colour, int layer = plain,
               vec4 uv = {0, 0, 1, 1});
    // The same, readable from -z.
    void Back(float x0, float y0, float x1, float y1, float z, int colour, int layer = plain,
              vec4 uv = {0, 0, 1, 1});
    void Floor(float x0, float z0, float x1, float z1, float y, int colour);
    // Blown to the right of its pole, seen from both sides; p: its lower corner at the pole.
    void Flag(Vec3 p, float wide, float high, int colour);
    void Box(Vec3 a, Vec3 b, int c, int layer = plain, vec4 uv = {0, 0, 1, 1}, bool bottom = true);
    // Four walls whose picture repeats every `tile` metres.
    void Walls(Vec3 a, Vec3 b, int c, int layer, Vec2 tile, float shift = 0);
    // Hipped roof.
    void Hip(Vec3 a, Vec3 b, float rise, int c, float over = 0.5f);
    // Saddle roof, ridge along x.
    void Gable(Vec3 a, Vec3 b, float rise, int c, int wall, float over = 0.8f);
    // part: from the top (0) down to (1), and from .. to round it; 0.25 is the front.
    void Ball(Vec3 c, float r, int colour, int n = 6, vec4 part = {0, 1, 0, 1});
    // Faces between rows of n + 1 corners each.
    void Sew(std::size_t first, int rows, int n);
    // A spare wheel, its axle along x (lying: along y), with a stripe on the wall.
    void Tyre(Vec3 c, float r, float wide, int stripe, bool lying = false);
    struct Ring {
        Vec3 c;
        float wide, deep; // half
    };
    // Smooth skin over level rings, from the top down.
    void Skin(const std::vector<Ring>& rings, int colour, int n = 6);
    // A chunky figure, 1.8 m tall. arms: 0 down, 1 one up, 2 both up. helmet: its colour, 0 for none.
    void Person(Vec3 p, float turn, int shirt, int trousers, int skinColour, int arms = 0, int helmet = 0);
};
} // namespace art
