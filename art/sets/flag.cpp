// The flag at the end of a race, and the marshal's stand that it is waved from.
#include "art/circuit/pen.h"
#include "art/sets/builders.h"
#include "art/sets/light.h"

namespace art {
namespace {
constexpr float Wide = 3.8f, High = 2.6f; // metres of cloth

// In folds, seen from both sides; `at` gives a point for shares from 0 to 1.
void AddCloth(Mesh& mesh, float foot) {
    constexpr int Columns = 10, Rows = 2;
    const vec4 picture = SignPicture(chequered);
    u8vec4 white = Rgb(0xffffff);
    white.a = signs;
    for (const bool back : {false, true})
        AddPatch(mesh, Columns + 1, Rows + 1, [&](int column, int row) {
            const float u = float(back ? Columns - column : column) / Columns, v = float(row) / Rows;
            const Vec3 at(u * Wide, foot + v * High - 0.16f * u * u, 0.22f * u * sin(u * 9 + v * 0.8f));
            return PatchPoint{at, {mix(picture.x, picture.z, u), mix(picture.w, picture.y, v)}, white};
        });
}
} // namespace

std::shared_ptr<Mesh> BuildFlag() {
    Mesh mesh;
    Pen pen{&mesh};
    pen.Box({-0.035f, -0.4f, -0.035f}, {0.035f, 3.9f, 0.035f}, 0xd8dde4);
    AddCloth(mesh, 1.15f);
    LightEvenly(mesh);
    return Finished(std::move(mesh));
}

std::shared_ptr<Mesh> BuildFlagStand() {
    Mesh mesh;
    Pen pen{&mesh};
    pen.Box({-0.8f, 0, -0.7f}, {0.8f, 1.5f, 0.6f}, 0xf4f6f8);
    pen.Sheet(-0.76f, 0.2f, 0.76f, 1.3f, 0.61f, 0xffffff, signs, SignPicture(chequered));
    for (const float x : {-0.78f, 0.72f})
        pen.Box({x, 1.5f, 0.5f}, {x + 0.06f, 2.3f, 0.56f}, 0xe0262c);
    pen.Box({-0.8f, 2.24f, 0.49f}, {0.8f, 2.32f, 0.57f}, 0xe0262c);
    pen.Person({0, 1.5f, 0}, 0, 0xff7a1c, 0xf4f4f4, 0xe8b48c, 1);
    LightEvenly(mesh);
    return Finished(std::move(mesh));
}
} // namespace art
