#include "art/kit/base.h"

namespace art {
u8vec4 Shade(u8vec4 colour, float light) {
    const auto part = [light](uint8_t value) { return uint8_t(clamp(value * light, 0.0f, 255.0f)); };
    return {part(colour.r), part(colour.g), part(colour.b), colour.a};
}

mat4 ToGame(const mat4& matrix) {
    mat4 turned = matrix;
    for (int i = 0; i < 4; ++i) { // x changes sign on the way in and on the way out
        turned[i].x = -turned[i].x;
        if (i == 0)
            turned[0] = -turned[0];
    }
    turned[3] = vec4(Vec3(turned[3]) * UnitsAMetre, 1);
    return turned;
}

std::shared_ptr<Mesh> Finished(Mesh&& mesh) {
    auto done = std::make_shared<Mesh>(std::move(mesh));
    for (MeshPoint& point : done->points) {
        point.at = ToUnits(point.at);
        point.normal.x = int8_t(-point.normal.x);
    }
    for (std::size_t i = 0; i + 2 < done->corners.size(); i += 3)
        std::swap(done->corners[i + 1], done->corners[i + 2]);
    done->Measure();
    return done;
}

std::shared_ptr<Texture> ToTexture(Image image) {
    return std::make_shared<Texture>(image.w, image.h, std::move(image.px));
}

void AddPatch(Mesh& mesh, int nu, int nv, const std::function<PatchPoint(int, int)>& point) {
    const auto first = uint32_t(mesh.points.size());
    std::vector<PatchPoint> points;
    std::vector<Vec3> normals(std::size_t(nu * nv));
    for (int a = 0; a < nu; ++a)
        for (int b = 0; b < nv; ++b)
            points.push_back(point(a, b));
    for (int a = 0; a + 1 < nu; ++a)
        for (int b = 0; b + 1 < nv; ++b) {
            const int q[4] = {a * nv + b, (a + 1) * nv + b, (a + 1) * nv + b + 1, a * nv + b + 1};
            const Vec3 face = cross(points[q[2]].p - points[q[0]].p, points[q[3]].p - points[q[1]].p);
            for (const int k : q)
                normals[k] += face;
            for (const int k : {0, 1, 2, 0, 2, 3})
                mesh.corners.push_back(first + q[k]);
        }
    for (std::size_t k = 0; k < points.size(); ++k)
        mesh.points.push_back(
            {points[k].p, PackNormal(normals[k], points[k].gloss), points[k].c, points[k].uv});
}

void AddQuad(Mesh& mesh, Vec3 a, Vec3 b, Vec3 c, Vec3 d, u8vec4 colour, float gloss, vec4 uv) {
    const auto first = uint32_t(mesh.points.size());
    const i8vec4 normal = PackNormal(cross(c - a, d - b), gloss);
    mesh.points.push_back({a, normal, colour, {uv.x, uv.w}});
    mesh.points.push_back({b, normal, colour, {uv.z, uv.w}});
    mesh.points.push_back({c, normal, colour, {uv.z, uv.y}});
    mesh.points.push_back({d, normal, colour, {uv.x, uv.y}});
    for (const uint32_t k : {0, 1, 2, 0, 2, 3})
        mesh.corners.push_back(first + k);
}
} // namespace art
