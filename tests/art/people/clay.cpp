#include "art/people/clay.h"
#include "art/people/people.h"
#include <gtest/gtest.h>
#include <map>

namespace {
// Each edge belongs to two triangles that run along it in opposite directions. Answers the volume: above 0
// when all of them look outwards.
float VolumeOfClosed(const Mesh& mesh) {
    std::map<std::pair<std::uint32_t, std::uint32_t>, int> edges;
    float volume = 0;
    for (std::size_t i = 0; i + 2 < mesh.corners.size(); i += 3) {
        const std::uint32_t* c = &mesh.corners[i];
        for (int k = 0; k < 3; ++k) {
            ++edges[{c[k], c[(k + 1) % 3]}];
            --edges[{c[(k + 1) % 3], c[k]}];
        }
        volume += glm::dot(mesh.points[c[0]].at, glm::cross(mesh.points[c[1]].at, mesh.points[c[2]].at)) / 6;
    }
    EXPECT_TRUE(std::ranges::all_of(edges, [](const auto& edge) { return edge.second == 0; }));
    return volume;
}

TEST(Clay, ANetIsClosedAndLiesOnTheSurface) {
    const Vec3 middle(0.3f, -0.2f, 0.1f);
    const art::Form ball = [&](Vec3 p) { return glm::distance(p, middle) - 1; };
    Mesh mesh;
    art::AddClay(mesh, {{-1.2f, -1.6f, -1.3f}, {1.6f, 1.2f, 1.5f}, 0.1f}, ball);
    EXPECT_NEAR(VolumeOfClosed(mesh), 4.19f, 0.05f);
    for (const MeshPoint& point : mesh.points) {
        ASSERT_NEAR(ball(point.at), 0, 0.002f);
        ASSERT_GT(glm::dot(glm::normalize(point.Normal()), point.at - middle), 0.99f);
    }
}

// What is cut off by the edge of its room would have a hole there.
TEST(Clay, PartsOfPeopleFitTheirRooms) {
    for (const char* name : {"skull/3", "hair/afro", "hair/waves", "hair/tail", "beard/long", "worn/headset",
                             "helmet/2", "body/1", "trophy/globe"}) {
        const auto recipe = art::FindPersonMesh("person/" + std::string(name));
        ASSERT_TRUE(recipe) << name;
        const auto mesh = recipe();
        Mesh outside = *mesh; // without the line around it
        outside.corners.resize(mesh->parts.at(0));
        SCOPED_TRACE(name);
        VolumeOfClosed(outside);
    }
    EXPECT_FALSE(art::FindPersonMesh("person/skull/99"));
}
} // namespace
