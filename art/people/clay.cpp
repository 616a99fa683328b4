#include "art/people/clay.h"

namespace art {
namespace {
constexpr int Block = 4;    // knots a side that are looked at together
constexpr float Far = 1e3f; // no surface near here

struct Slope {
    Vec3 way;
    float value;
};
Slope SlopeAt(const Form& form, Vec3 at, float step) {
    constexpr Vec3 corners[] = {{1, -1, -1}, {-1, -1, 1}, {-1, 1, -1}, {1, 1, 1}};
    Vec3 sum(0);
    float mean = 0;
    for (const Vec3& corner : corners) {
        const float value = form(at + corner * step);
        sum += corner * value;
        mean += value * 0.25f;
    }
    const float size = length(sum);
    return {size > 1e-9f ? sum / size : Vec3(0, 1, 0), mean};
}

class Net {
public:
    Net(const Room& room, const Form& form)
        : room(room), form(form), count(ivec3((room.high - room.low) / room.cell) + 2),
          values(std::size_t(count.x) * std::size_t(count.y) * std::size_t(count.z)),
          knots(values.size(), -1) {
        Measure();
    }

    void LayOver(Mesh& mesh, const std::function<PatchPoint(Vec3)>& paint) {
        for (int z = 0; z + 1 < count.z; ++z)
            for (int y = 0; y + 1 < count.y; ++y)
                for (int x = 0; x + 1 < count.x; ++x)
                    Tie({x, y, z}, mesh, paint);
        for (int z = 1; z + 1 < count.z; ++z)
            for (int y = 1; y + 1 < count.y; ++y)
                for (int x = 1; x + 1 < count.x; ++x)
                    for (int axis = 0; axis < 3; ++axis)
                        Span({x, y, z}, axis, mesh);
    }

private:
    std::size_t At(ivec3 k) const { return std::size_t((k.z * count.y + k.y) * count.x + k.x); }
    Vec3 Place(Vec3 k) const { return room.low + k * room.cell; }

    // Most of the room is far from any surface: a look at the middle of a block tells.
    void Measure() {
        const float reach = room.cell * (Block * 0.5f + 1) * 1.7321f * 1.35f;
        for (int z = 0; z < count.z; z += Block)
            for (int y = 0; y < count.y; y += Block)
                for (int x = 0; x < count.x; x += Block) {
                    const float middle = form(Place(Vec3(x, y, z) + (Block - 1) * 0.5f));
                    const ivec3 end = min(ivec3(x, y, z) + Block, count);
                    for (ivec3 k(x, y, z); k.z < end.z; ++k.z)
                        for (k.y = y; k.y < end.y; ++k.y)
                            for (k.x = x; k.x < end.x; ++k.x)
                                values[At(k)] =
                                    abs(middle) > reach ? std::copysign(Far, middle) : form(Place(Vec3(k)));
                }
    }

    // A knot in each cell that the surface runs through.
    void Tie(ivec3 cell, Mesh& mesh, const std::function<PatchPoint(Vec3)>& paint) {
        constexpr int edges[12][2] = {{0, 1}, {2, 3}, {4, 5}, {6, 7}, {0, 2}, {1, 3},
                                      {4, 6}, {5, 7}, {0, 4}, {1, 5}, {2, 6}, {3, 7}};
        float value[8];
        int inside = 0;
        for (int i = 0; i < 8; ++i) {
            value[i] = values[At(cell + ivec3(i & 1, i >> 1 & 1, i >> 2))];
            inside += value[i] < 0;
        }
        if (inside == 0 || inside == 8)
            return;
        Vec3 sum(0);
        float met = 0;
        for (const auto& [a, b] : edges)
            if ((value[a] < 0) != (value[b] < 0)) {
                const Vec3 from(a & 1, a >> 1 & 1, a >> 2), to(b & 1, b >> 1 & 1, b >> 2);
                sum += mix(from, to, value[a] / (value[a] - value[b]));
                ++met;
            }
        Vec3 at = Place(Vec3(cell) + sum / met);
        const Slope slope = SlopeAt(form, at, room.cell * 0.15f);
        at -= slope.way * clamp(slope.value, -room.cell, room.cell);
        const PatchPoint look = paint ? paint(at) : PatchPoint{};
        knots[At(cell)] = int(mesh.points.size());
        mesh.points.push_back({at, PackNormal(slope.way, look.gloss), look.c, look.uv});
    }

    // The square between the four cells around an edge that the surface crosses.
    void Span(ivec3 from, int axis, Mesh& mesh) {
        ivec3 step(0), one(0), two(0);
        step[axis] = one[(axis + 1) % 3] = two[(axis + 2) % 3] = 1;
        const float a = values[At(from)], b = values[At(from + step)];
        if ((a < 0) == (b < 0))
            return;
        const int corners[] = {knots[At(from - one - two)], knots[At(from - two)], knots[At(from)],
                               knots[At(from - one)]};
        if (std::ranges::count(corners, -1))
            return;
        const auto corner = [&](int k) { return uint32_t(corners[a < 0 ? k : 3 - k]); };
        for (const int k : {0, 1, 2, 0, 2, 3})
            mesh.corners.push_back(corner(k));
    }

    const Room& room;
    const Form& form;
    ivec3 count;
    std::vector<float> values;
    std::vector<int> knots;
};
} // namespace

void AddClay(Mesh& mesh, const Room& room, const Form& form, const std::function<PatchPoint(Vec3)>& paint) {
    const Vec3 margin(room.cell * 1.5f); // a form may touch the walls
    const Room wide{room.low - margin, room.high + margin, room.cell};
    Net(wide, form).LayOver(mesh, paint);
}

Vec3 OnFront(const Form& form, Vec2 at, float none) {
    Vec3 place(at, 3);
    for (int i = 0; i < 60; ++i) {
        const float far = form(place);
        if (far < 0.002f)
            return place;
        place.z -= far * 0.9f;
        if (place.z < -3)
            break;
    }
    return {at, none};
}
} // namespace art
