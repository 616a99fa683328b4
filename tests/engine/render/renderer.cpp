// Small scenes, drawn off-screen.
#include "engine/render/renderer.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/group.h"
#include "engine/stage/landscape.h"
#include "engine/stage/particles.h"
#include "engine/stage/shape.h"
#include "tools/allocations.h"
#include <gtest/gtest.h>

namespace {
// One window for all: some drivers do not like a second one.
struct Studio {
    Window window{"Test", 320, 180, true};
    Renderer renderer{window};
};
Studio& TheStudio() {
    static auto* studio = new Studio; // never closed: the test's end closes it
    return *studio;
}

struct Scene {
    World world;
    Stage& stage = world.Use<Stage>();
    Camera& camera = Put<Camera>({0, 0, -5});

    Scene() {
        stage.quality.samples = 0;
        camera.clear = Camera::Clear::Colour;
        camera.picture = Texture::ForCamera(64, 64);
        stage.art.material = [](const std::string& name) -> ArtSource::Recipe<Material> {
            return [name] {
                auto material = std::make_shared<Material>();
                material->shader = name;
                return material;
            };
        };
    }
    template <class T> T& Put(Vec3 at) {
        Object& object = world.Scene().AddChild(Name("Thing"));
        object.at = at;
        return object.Add<T>();
    }
    // A square as wide as the view, seen from the front, in a colour that may exceed 1.
    Shape& PutSquare(const std::string& shader, float z = 0, glm::vec4 colour = glm::vec4(1)) {
        auto mesh = std::make_shared<Mesh>();
        for (const Vec2& corner : {Vec2(-3, -3), Vec2(-3, 3), Vec2(3, 3), Vec2(3, -3)}) {
            mesh->Add(Vec3(corner, 0), {0, 0, -1}, {}, corner / 6.0f + 0.5f);
            mesh->colours.push_back(colour);
        }
        mesh->AddQuad(0, 1, 2, 3);
        mesh->Measure();
        Shape& shape = Put<Shape>({0, 0, z});
        shape.SetMesh(mesh);
        shape.materials = {shader};
        return shape;
    }
    Colour Look(int x = 32, int y = 32) { // at a pixel of what the camera draws
        camera.Draw();
        stage.Read(*camera.picture);
        return camera.picture->Get(x, y);
    }
    void Draw() { TheStudio().renderer.DrawWorld(world); }
};

TEST(Renderer, EveryShaderDraws) {
    Scene scene;
    scene.Draw();
    for (const char* shader : {"solid", "flat", "bar", "lacquer", "plant", "skid", "shade", "line", "glass",
                               "clear", "rain", "added", "painted", "missing", "nobody knows this one"}) {
        Shape& square = scene.PutSquare(shader, 0, {0.5f, 0.5f, 0.5f, 1});
        EXPECT_NO_THROW(scene.Look()) << shader;
        square.Owner().Destroy();
        scene.world.Frame(0.01);
    }
}

TEST(Renderer, ValuesComeFromTheMaterialThenFromAll) {
    Scene scene;
    scene.Draw();
    Shape& square = scene.PutSquare("flat", 0, {2, 2, 2, 1});
    const Name colour("_Color");
    EXPECT_GT(scene.Look().green, 0.99f) << "white when nobody says anything";
    scene.stage.shared.Set(colour, Colour{0.25f, 0, 0, 1});
    EXPECT_NEAR(scene.Look().red, 0.5f, 0.01f) << "a point's colour may exceed 1";
    EXPECT_EQ(scene.Look().green, 0);
    square.Own().Set(colour, Colour{0, 0.4f, 0, 1});
    EXPECT_NEAR(scene.Look().green, 0.8f, 0.01f);
    square.GetMesh()->colours.assign(4, glm::vec4(1));
    square.GetMesh()->Changed();
    EXPECT_NEAR(scene.Look().green, 0.4f, 0.01f) << "a rewritten mesh shows at once";
}

TEST(Renderer, LandscapesWearTheirPaint) {
    Scene scene;
    scene.stage.art.scenery = [](const std::string&) -> ArtSource::Recipe<Scenery> {
        return [] {
            auto wall = std::make_shared<Mesh>();
            for (const Vec2& corner : {Vec2(-3, -3), Vec2(-3, 3), Vec2(3, 3), Vec2(3, -3)})
                wall->Add(Vec3(corner, 0), {0, 0, -1}, {1, 1, 1, 0}); // alpha: the first picture
            wall->AddQuad(0, 1, 2, 3);
            wall->Measure();
            auto place = std::make_shared<Scenery>();
            place->parts.push_back({.mesh = wall, .finish = Scenery::Finish::Built});
            place->paint = {std::make_shared<Texture>(4, 4, Texture::Pixel(255, 0, 0, 0))};
            return place;
        };
    };
    scene.Put<Landscape>({0, 0, 0}).scenery = "wall";
    scene.Draw();
    const Colour seen = scene.Look();
    EXPECT_GT(seen.red, 0.1f);
    EXPECT_LT(seen.green, seen.red / 2);
}

TEST(Renderer, LayersOrderAndDepth) {
    Scene scene;
    scene.Draw();
    scene.PutSquare("flat", 0, {1, 0, 0, 1}).Owner().layer = 3;
    scene.PutSquare("flat", 2, {0, 1, 0, 1});
    EXPECT_EQ(scene.Look().red, 1);
    scene.camera.layers = ~(1 << 3);
    EXPECT_EQ(scene.Look().green, 1) << "what is on a layer that it does not see hides nothing";

    // A second camera over the first one, with fresh depth: its things lie before all others.
    Camera& above = scene.Put<Camera>({0, 0, -5});
    above.CopyFrom(scene.camera);
    above.layers = 1 << 4;
    above.order = 1;
    above.clear = Camera::Clear::Depth;
    scene.PutSquare("flat", 50, {0, 0, 1, 1}).Owner().layer = 4;
    scene.Draw();
    scene.stage.Read(*scene.camera.picture);
    EXPECT_EQ(scene.camera.picture->Get(32, 32).blue, 1);
    EXPECT_EQ(scene.camera.picture->Get(14, 14).green, 1) << "around it the first one's picture stays";
}

// Heads in dialogs: a canvas shows whole things, and whatever stands before it in the world hides nothing.
TEST(Renderer, ThingsStandOnTheCanvasOfACamera) {
    Scene scene;
    scene.PutSquare("flat", -1, {1, 0, 0, 1}); // right before the camera
    Canvas& canvas = scene.Put<Canvas>({0, 0, 0});
    canvas.camera = scene.camera;
    Object& place = canvas.Owner().AddChild(Name("Place"));
    place.Add<Rect>();
    place.Add<Stand>();
    Shape& head = scene.PutSquare("flat", 0, {0, 0, 1, 1});
    head.Owner().MoveTo(place);
    head.Owner().scale = Vec3(1000);
    TheStudio().renderer.Draw(scene.world, scene.world.Use<Screen>());
    scene.stage.Read(*scene.camera.picture);
    EXPECT_EQ(scene.camera.picture->Get(32, 32).blue, 1);
}

// A bar in a rectangle of a canvas, by the same program as a bar in the world.
TEST(Renderer, CanvasesWearMaterials) {
    Scene scene;
    Canvas& canvas = scene.Put<Canvas>({0, 0, 0});
    canvas.camera = scene.camera;
    Object& place = canvas.Owner().AddChild(Name("Bar"));
    place.Add<Rect>().hold = {{0, 0}, {1, 1}, {0.5f, 0.5f}};
    Picture& bar = place.Add<Picture>();
    bar.material = std::make_shared<Material>();
    bar.material->shader = "bar";
    bar.material->Set(Name("_Fill"), 0.5f);
    bar.material->Set(Name("_Color"), Colour{0, 1, 0, 1});
    bar.material->Set(Name("_Back"), Colour{1, 0, 0, 1});
    TheStudio().renderer.Draw(scene.world, scene.world.Use<Screen>());
    scene.stage.Read(*scene.camera.picture);
    EXPECT_EQ(scene.camera.picture->Get(16, 32).green, 1);
    EXPECT_EQ(scene.camera.picture->Get(48, 32).red, 1);
}

TEST(Renderer, WhatAMaterialSaysInVainIsToldOnceAndShows) {
    Scene scene;
    scene.Draw();
    std::vector<std::string> heard;
    LogListener listener([&](Level, std::string_view text) { heard.emplace_back(text); });
    Shape& square = scene.PutSquare("flat", 0, {0, 1, 0, 1});
    square.Own().Set(Name("_Color"), Colour());
    EXPECT_EQ(scene.Look().green, 1);
    square.Own().Set(Name("_Colour"), Colour());
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(scene.Look().green, 0);
    EXPECT_EQ(heard, std::vector<std::string>{"Thing: the shader 'flat' has no use for _Colour"});
}

TEST(Renderer, ASteadyFrameTakesNoMemory) {
    Scene scene;
    scene.camera.clear = Camera::Clear::Sky;
    for (const char* shader : {"solid", "flat", "clear", "glass"})
        scene.PutSquare(shader, 1);
    scene.Put<Particles>({0, 0, 0}).most = 20;
    Canvas& canvas = scene.Put<Canvas>({0, 0, 0});
    Picture& picture = canvas.Owner().Add<Picture>();
    picture.texture = std::make_shared<Texture>(4, 4, Texture::Pixel(255));
    Screen& screen = scene.world.Use<Screen>();
    const auto frame = [&] {
        scene.world.Frame(1 / 60.0);
        TheStudio().renderer.Draw(scene.world, screen);
    };
    for (int i = 0; i < 90; ++i)
        frame();
    const long before = allocated;
    for (int i = 0; i < 10; ++i)
        frame();
    EXPECT_EQ(allocated, before);
}

TEST(Renderer, ASceneLooksTheSameEveryTime) {
    std::vector<Texture::Pixel> first;
    for (int run = 0; run < 2; ++run) {
        Scene scene;
        scene.camera.clear = Camera::Clear::Sky;
        scene.PutSquare("solid", 1);
        Particles& smoke = scene.Put<Particles>({0, 0, 0});
        smoke.rate = 100;
        for (int i = 0; i < 20; ++i)
            scene.world.Frame(1 / 60.0);
        scene.Draw();
        scene.Look();
        const std::vector<Texture::Pixel>& pixels = scene.camera.picture->Pixels();
        if (run == 0)
            first = pixels;
        else
            for (std::size_t i = 0; i < first.size(); ++i)
                ASSERT_EQ(glm::ivec4(pixels[i]), glm::ivec4(first[i])) << "pixel " << i;
    }
}
} // namespace
