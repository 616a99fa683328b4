// All that a world says about its picture. Works just as well when nobody draws it.
//
//     Stage& stage = world.Use<Stage>();
//     stage.air.wet = 0.4f;
//     stage.shared.Set(Name("_FadeTime"), laid);                  // for all materials at once
//     std::shared_ptr<Mesh> shard = stage.FindMesh("debris/3");
#pragma once
#include "engine/base/signal.h"
#include "engine/scene/world.h"
#include "engine/stage/air.h"
#include "engine/stage/camera.h"
#include "engine/stage/light.h"
#include "engine/stage/material.h"
#include "engine/stage/quality.h"
#include "engine/stage/scenery.h"
#include "engine/stage/track_plan.h"

class Landscape;
class Particles;
class Placard;
class Shape;
class Trail;

// What art offers by name. Each answers how to make a thing, or nothing for a name that it does not know.
struct ArtSource {
    template <class T> using Recipe = std::function<std::shared_ptr<T>()>;
    template <class T> using Shelf = std::function<Recipe<T>(const std::string& name)>;
    Shelf<Mesh> mesh;
    Shelf<Texture> texture;
    Shelf<Material> material;
    Shelf<Daylight> daylight;
    Shelf<Scenery> scenery;
    Shelf<TrackPlan> track;
    std::function<void(const std::string& mesh)>
        expect; // may begin to make it, and what it wears, on threads
};

class Stage : public Service {
public:
    explicit Stage(World& world) : world(world) {}

    Air air;
    Quality quality;
    ShaderValues shared;            // for all materials at once; their own values come first
    int width = 1280, height = 720; // of the screen, pixels
    Signal<Camera&> beforeCull;     // of any camera, before the camera's own listeners

    double Seconds() const { return world.clock.SceneTime(); } // that move water, clouds and crowds
    Ref<Camera> MainCamera() const; // tagged "MainCamera", else the first that draws on the screen
    // Copies what a camera drew into the texture's pixels. Without a renderer they are black.
    void Read(Texture& texture);
    // A texture of its own with what another one shows now.
    std::shared_ptr<Texture> Keep(Texture& texture);

    // Things by name, made on first use and kept. What nobody knows is said once, with the object that wants
    // it, and a stand-in that catches the eye takes its place; a track has none.
    std::shared_ptr<Mesh> FindMesh(const std::string& name, const Object* user = nullptr);
    std::shared_ptr<Texture> FindTexture(const std::string& name, const Object* user = nullptr);
    std::shared_ptr<Material> FindMaterial(const std::string& name, const Object* user = nullptr);
    std::shared_ptr<Daylight> FindDaylight(const std::string& name, const Object* user = nullptr);
    std::shared_ptr<Scenery> FindScenery(const std::string& name, const Object* user = nullptr);
    std::shared_ptr<TrackPlan> FindTrack(const std::string& name, const Object* user = nullptr);
    template <class T> static bool Knows(const ArtSource::Shelf<T>& shelf, const std::string& name) {
        return shelf && shelf(name);
    }

    ArtSource art; // given by the program

    // Big things are begun on threads as soon as a scene names them, not when the first picture wants them.
    // For programs that will draw.
    bool ahead = false;
    void Expect(const Landscape& landscape);
    void Expect(const Shape& shape);

    // Enabled ones, in the order in which they began. They come and go by themselves.
    std::vector<Camera*> cameras;
    std::vector<Light*> lights;
    std::vector<Sky*> skies;
    std::vector<Landscape*> landscapes;
    std::vector<Shape*> shapes;
    std::vector<Particles*> particles;
    std::vector<Trail*> trails;
    std::vector<Placard*> placards;

    // Whether materials with a shader can be told a value: given by the program. None: nobody knows.
    std::function<bool(const std::string& shader, Name value)> reads;

    // From the renderer, while there is one.
    std::function<void(Camera& camera)> drawNow;
    std::function<void(Texture& texture)> readBack;

    void Present() override;

private:
    template <class T> using Known = std::map<std::string, std::shared_ptr<T>, std::less<>>;
    template <class T> std::shared_ptr<T> Find(Known<T>& known, const ArtSource::Shelf<T>& shelf,
                                               const std::string& name, const char* what, const Object* user,
                                               std::shared_ptr<T> (*standIn)());
    void MixSky();
    const Daylight& OfPlace(); // where no sky says anything else
    Daylight Between(const Sky& sky, const std::string& from, const std::string& to, float share);

    World& world;
    Known<Mesh> meshes;
    Known<Texture> textures;
    Known<Material> materials;
    Known<Daylight> daylights;
    Known<Scenery> sceneries;
    Known<TrackPlan> tracks;
    std::map<std::string, ArtSource::Recipe<Scenery>> coming; // each waits for what is being made
};

// For the components of this room.
template <class T> void Enter(std::vector<T*>& list, T* one) {
    list.push_back(one);
}
template <class T> void Leave(std::vector<T*>& list, T* one) {
    std::erase(list, one);
}

// Colours are written as the eye sees them; light is added in linear steps.
inline Vec3 LinearLight(const Colour& colour) {
    return Vec3(colour.red * colour.red, colour.green * colour.green, colour.blue * colour.blue);
}
