// Triangles that shapes show: from art by name, or built and rewritten while the game runs.
#pragma once
#include "engine/base/values.h"
#include <cstdint>
#include <glm/gtc/type_precision.hpp>
#include <glm/mat4x4.hpp>
#include <memory>

struct MeshPoint {
    Vec3 at;                 // units
    glm::i8vec4 normal{0};   // -127 to 127 along each axis; w is gloss
    glm::u8vec4 colour{255}; // what alpha means is up to the shader
    Vec2 texture{0};
    Vec3 Normal() const { return Vec3(normal) / 127.0f; }
};
glm::i8vec4 PackNormal(Vec3 direction, float gloss = 0); // of any length

// Triangles show the side from which their corners run clockwise.
class Mesh : public std::enable_shared_from_this<Mesh> {
public:
    std::vector<MeshPoint> points;
    std::vector<std::uint32_t> corners; // three a triangle
    std::vector<std::size_t> parts;     // corners at which the second and further materials begin
    std::vector<glm::vec4> colours;     // one a point, or none: instead of the points' own, and without limit

    // The ball that is looked at to tell whether a camera sees the mesh. Measure finds it; a huge radius
    // keeps the mesh from ever being left out.
    Vec3 centre{0};
    float radius = 0;

    bool passes = false; // its lists go when the graphics card has them: for big things that nobody reads
    std::shared_ptr<Mesh> simpler; // takes over from a distance, in units
    float simplerFrom = 0;

    Mesh() = default;
    Mesh(const Mesh&) = default;
    Mesh(Mesh&&) noexcept = default; // said, because vectors do not promise it: a growing list would copy all
    Mesh& operator=(const Mesh&) = default;
    Mesh& operator=(Mesh&&) noexcept = default;

    // Answers the new point's number.
    std::uint32_t Add(Vec3 at, Vec3 normal = {0, 1, 0}, Colour colour = {}, Vec2 texture = Vec2(0));
    void AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c);
    void AddQuad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d); // all the way round
    void Append(const Mesh& other, const glm::mat4& place); // merged into this one's last part
    void Clear();
    void FindNormals(); // smooth, from the triangles
    void Measure();

    void Changed() { ++version; } // call it when all is written: the next picture shows it
    std::uint64_t Version() const { return version; }

private:
    std::uint64_t version = 1;
};
