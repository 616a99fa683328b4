// What all makers of shapes and pictures share. They think in metres; x runs to the left, y up, z forward.
// `Finished` turns a mesh into the game's units and axes.
#pragma once
#include "engine/base/random.h"
#include "engine/stage/mesh.h"
#include "engine/stage/texture.h"
#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_precision.hpp>

namespace art {
using namespace glm;

constexpr float UnitsAMetre = 13 / 9.0f;

constexpr u8vec4 Rgb(int bits, float alpha = 1) {
    return u8vec4(bits >> 16 & 255, bits >> 8 & 255, bits & 255, uint8_t(alpha * 255));
}
u8vec4 Shade(u8vec4 colour, float light);

// The same place, direction or matrix as the game has it.
inline Vec3 ToUnits(Vec3 place) {
    return Vec3(-place.x, place.y, place.z) * UnitsAMetre;
}
inline Vec3 ToGame(Vec3 direction) {
    return {-direction.x, direction.y, direction.z};
}
inline Vec3 ToMetres(Vec3 place) { // back again
    return Vec3(-place.x, place.y, place.z) / UnitsAMetre;
}
mat4 ToGame(const mat4& matrix); // one that places meshes
std::shared_ptr<Mesh> Finished(Mesh&& mesh);

// Row 0 is the upper one.
struct Image {
    int w = 0, h = 0;
    std::vector<u8vec4> px;
    Image() = default;
    Image(int w, int h, u8vec4 fill = u8vec4(0)) : w(w), h(h), px(std::size_t(w) * std::size_t(h), fill) {}
    u8vec4& At(int x, int y) { return px[std::size_t(y * w + x)]; }
};

std::shared_ptr<Texture> ToTexture(Image image);

struct PatchPoint {
    Vec3 p;
    Vec2 uv{0};
    u8vec4 c{255};
    float gloss = 0;
};
// A bent sheet of nu x nv points with smooth normals.
void AddPatch(Mesh& mesh, int nu, int nv, const std::function<PatchPoint(int, int)>& point);
// Seen from where its corners run against the clock. uv: left, top, right, bottom.
void AddQuad(Mesh& mesh, Vec3 a, Vec3 b, Vec3 c, Vec3 d, u8vec4 colour, float gloss = 0,
             vec4 uv = vec4(0, 0, 1, 1));
} // namespace art
