// What a scene says about its picture, with nobody to draw it.
#include "engine/stage/stage.h"
#include "engine/stage/landscape.h"
#include "engine/stage/particles.h"
#include "engine/stage/shape.h"
#include "engine/stage/trail.h"
#include <gtest/gtest.h>

namespace {
template <class T> T& Put(World& world, const char* name, Vec3 at = Vec3(0), Vec3 turn = Vec3(0)) {
    Object& object = world.Scene().AddChild(Name(name));
    object.at = at;
    object.turn = turn;
    return object.Add<T>();
}

bool Near(Vec3 a, Vec3 b, float most = 0.01f) {
    return glm::distance(a, b) < most;
}

TEST(Camera, ScreenAndWorldLeadIntoEachOther) {
    World world;
    Stage& stage = world.Use<Stage>();
    stage.width = 1000;
    stage.height = 500;
    Camera& camera = Put<Camera>(world, "Eye", {3, 2, -10}, {0, 90, 0}); // looks along x
    camera.corner = {0.5f, 0};                                           // the right half
    camera.extent = {0.5f, 1};

    EXPECT_TRUE(Near(camera.ToScreen({23, 2, -10}), {750, 250, 20}));
    const Vec3 right = camera.ToScreen({23, 2, -12}), higher = camera.ToScreen({23, 4, -10});
    EXPECT_GT(right.x, 751) << "who looks along x has -z to the right";
    EXPECT_GT(higher.y, 251);
    EXPECT_LT(camera.ToScreen({-20, 2, -10}).z, 0) << "behind it";
    for (const bool flat : {false, true}) {
        camera.flat = flat;
        const Vec3 place(40, 5, -3);
        EXPECT_TRUE(Near(camera.ToWorld(camera.ToScreen(place)), place)) << "flat: " << flat;
    }
}

TEST(Camera, TheMainOneIsTaggedOrTheFirstOnTheScreen) {
    World world;
    Stage& stage = world.Use<Stage>();
    EXPECT_FALSE(stage.MainCamera());
    Camera& mirror = Put<Camera>(world, "Mirror");
    mirror.picture = Texture::ForCamera(64, 32);
    Camera& first = Put<Camera>(world, "First");
    Camera& main = Put<Camera>(world, "Main");
    EXPECT_EQ(stage.MainCamera().Get(), &first);
    main.Owner().SetTag(Name("MainCamera"));
    EXPECT_EQ(stage.MainCamera().Get(), &main);
    main.Owner().Switch(false);
    EXPECT_EQ(stage.MainCamera().Get(), &first);
    EXPECT_FLOAT_EQ(mirror.Aspect(), 2);
}

TEST(Shape, SharesItsMaterialUntilItWantsItsOwn) {
    World world;
    Stage& stage = world.Use<Stage>();
    stage.art.material = [](const std::string& name) -> ArtSource::Recipe<Material> {
        if (name != "paint")
            return {};
        return [] { return std::make_shared<Material>(); };
    };
    const Name wear("_Wear");
    Shape &one = Put<Shape>(world, "One"), &other = Put<Shape>(world, "Other"),
          &lost = Put<Shape>(world, "Lost");
    one.materials = other.materials = {"paint"};
    lost.materials = {"pain"};
    one.Shared()->Set(wear, 0.5f);
    EXPECT_EQ(other.Shared()->Number(wear), 0.5f);
    other.Own().Set(wear, 0.7f);
    EXPECT_EQ(one.Shared()->Number(wear), 0.5f);
    EXPECT_EQ(other.Shared()->Number(wear), 0.7f);

    std::vector<std::string> heard;
    LogListener listener([&](Level, std::string_view text) { heard.emplace_back(text); });
    EXPECT_EQ(lost.Shared()->shader, "missing");
    Put<Shape>(world, "Lost too").materials = {"pain"};
    EXPECT_EQ(heard.size(), 1u) << "said once";
    EXPECT_NE(heard.at(0).find("Lost"), std::string::npos) << heard.at(0);
}

TEST(Mesh, AMirroredPieceKeepsItsOutside) {
    Mesh piece, whole;
    piece.AddTriangle(piece.Add({0, 0, 0}), piece.Add({0, 0, 1}), piece.Add({1, 0, 0})); // seen from above
    glm::mat4 mirrored(1);
    mirrored[0].x = -1;
    whole.Append(piece, glm::mat4(1));
    whole.Append(piece, mirrored);
    for (std::size_t i = 0; i < whole.corners.size(); i += 3) {
        const Vec3 a = whole.points[whole.corners[i]].at, b = whole.points[whole.corners[i + 1]].at,
                   c = whole.points[whole.corners[i + 2]].at;
        EXPECT_GT(glm::cross(b - a, c - a).y, 0) << "triangle " << i / 3;
    }
}

TEST(Particles, AreThrownOutByTimeWayAndBurst) {
    World world;
    Particles& smoke = Put<Particles>(world, "Smoke");
    smoke.plays = smoke.loops = false;
    smoke.length = 1;
    smoke.life = {0.5f, 0.5f};
    smoke.rate = 20;
    smoke.bursts = {{0.5f, 7}};
    smoke.Play();
    std::size_t most = 0;
    for (int i = 0; i < 60; ++i) {
        world.Frame(1 / 60.0);
        most = std::max(most, smoke.Flying().size());
    }
    EXPECT_NEAR(static_cast<double>(most), 17, 1) << "half a second's worth and the burst";
    for (int i = 0; i < 3; ++i)
        world.Frame(1 / 60.0);
    EXPECT_FALSE(smoke.Playing()) << "its round is over";
    EXPECT_TRUE(smoke.Alive()) << "but some still fly";
    for (int i = 0; i < 31; ++i)
        world.Frame(1 / 60.0);
    EXPECT_FALSE(smoke.Alive());

    smoke.rate = 0;
    smoke.bursts.clear();
    smoke.rateOverDistance = 2;
    smoke.length = 100;
    smoke.Play();
    for (int i = 0; i < 10; ++i) {
        smoke.Owner().at.x += 1;
        world.Frame(1 / 60.0);
    }
    EXPECT_NEAR(static_cast<double>(smoke.Flying().size()), 18, 2);
}

TEST(Trail, FollowsAndForgets) {
    World world;
    Trail& trail = Put<Trail>(world, "Tip");
    trail.life = 0.5f;
    trail.closest = 0.5f;
    for (int i = 0; i < 60; ++i) {
        trail.Owner().at.x += 0.25f;
        world.Frame(1 / 60.0);
    }
    const auto points = trail.Points();
    ASSERT_GT(points.size(), 12u);
    EXPECT_LT(points.size(), 18u) << "two frames for each half unit, half a second long";
    EXPECT_EQ(points.back().place.x, 15);
    for (std::size_t i = 1; i + 1 < points.size(); ++i)
        EXPECT_EQ(points[i].place.x - points[i - 1].place.x, 0.5f);
    trail.emitting = false;
    for (int i = 0; i < 31; ++i)
        world.Frame(1 / 60.0);
    EXPECT_TRUE(trail.Points().empty());
}
} // namespace
