#include "engine/stage/stage.h"
#include "engine/base/log.h"
#include "engine/stage/landscape.h"
#include "engine/stage/particles.h"
#include "engine/stage/shape.h"
#include "engine/stage/trail.h"
#include <future>
#include <utility>

namespace {
constexpr Colour Loud{1, 0, 1, 1};

// A box of one unit in a colour that nobody chooses.
std::shared_ptr<Mesh> LoudBox() {
    auto mesh = std::make_shared<Mesh>();
    for (int side = 0; side < 6; ++side) {
        Vec3 out(0);
        out[side % 3] = side < 3 ? 0.5f : -0.5f;
        const Vec3 up(out.z, out.x, out.y), right = glm::cross(up, out) * 2.0f;
        const auto corner = [&](float x, float y) { return mesh->Add(out + right * x + up * y, out, Loud); };
        const std::uint32_t a = corner(-1, -1), b = corner(-1, 1), c = corner(1, 1), d = corner(1, -1);
        mesh->AddQuad(a, b, c, d);
    }
    mesh->Measure();
    return mesh;
}

std::shared_ptr<Texture> LoudTexture() {
    auto texture = std::make_shared<Texture>(8, 8);
    for (int i = 0; i < 64; ++i)
        texture->Set(i % 8, i / 8, (i + i / 8) % 2 ? Loud : Colour{0, 0, 0, 1});
    texture->smooth = false;
    return texture;
}

std::shared_ptr<Material> LoudMaterial() {
    auto material = std::make_shared<Material>();
    material->shader = "missing";
    return material;
}

template <class T> std::shared_ptr<T> Plain() {
    return std::make_shared<T>();
}
std::shared_ptr<TrackPlan> NoTrack() {
    return nullptr;
}

// Big things that nobody shows any more go when the next one is built.
template <class T> void DropUnused(std::map<std::string, std::shared_ptr<T>, std::less<>>& known) {
    std::erase_if(known, [](const auto& entry) { return entry.second.use_count() == 1; });
}
} // namespace

template <class T> std::shared_ptr<T> Stage::Find(Known<T>& known, const ArtSource::Shelf<T>& shelf,
                                                  const std::string& name, const char* what,
                                                  const Object* user, std::shared_ptr<T> (*standIn)()) {
    if (const auto found = known.find(name); found != known.end())
        return found->second;
    std::shared_ptr<T> made;
    std::string why;
    try {
        if (const ArtSource::Recipe<T> recipe = shelf ? shelf(name) : ArtSource::Recipe<T>())
            made = recipe();
    } catch (const std::exception& fault) {
        why = std::string(": ") + fault.what();
    }
    if (!made) {
        if (shelf) // a world without art wants none
            Log(Level::Error, (user ? user->Path() + ": " : std::string()) + "there is no " + what + " '" +
                                  name + "'" + why);
        made = standIn();
    }
    known.emplace(name, made);
    return made;
}

std::shared_ptr<Mesh> Stage::FindMesh(const std::string& name, const Object* user) {
    return Find<Mesh>(meshes, art.mesh, name, "mesh", user, LoudBox);
}
std::shared_ptr<Texture> Stage::FindTexture(const std::string& name, const Object* user) {
    return Find<Texture>(textures, art.texture, name, "texture", user, LoudTexture);
}
std::shared_ptr<Material> Stage::FindMaterial(const std::string& name, const Object* user) {
    return Find<Material>(materials, art.material, name, "material", user, LoudMaterial);
}
std::shared_ptr<Daylight> Stage::FindDaylight(const std::string& name, const Object* user) {
    return Find<Daylight>(daylights, art.daylight, name, "daylight", user, Plain<Daylight>);
}
std::shared_ptr<Scenery> Stage::FindScenery(const std::string& name, const Object* user) {
    if (const auto found = sceneries.find(name); found != sceneries.end())
        return found->second;
    DropUnused(sceneries);
    ArtSource::Shelf<Scenery> shelf = art.scenery;
    if (const auto begun = coming.extract(name))
        shelf = [made = begun.mapped()](const std::string&) { return made; };
    std::shared_ptr<Scenery> scenery = Find<Scenery>(sceneries, shelf, name, "scenery", user, Plain<Scenery>);
    for (const std::string& complaint : std::exchange(scenery->complaints, {}))
        Log(Level::Warning, complaint);
    return scenery;
}

void Stage::Expect(const Landscape& landscape) {
    const std::string& name = landscape.scenery;
    if (!ahead || !art.scenery || sceneries.contains(name) || coming.contains(name))
        return;
    if (ArtSource::Recipe<Scenery> recipe = art.scenery(name)) {
        coming.clear(); // nobody waits for the place before any more
        coming[name] = [made = std::async(std::launch::async, std::move(recipe)).share()] {
            return made.get();
        };
    }
}

void Stage::Expect(const Shape& shape) {
    if (ahead && art.expect && !shape.mesh.empty())
        art.expect(shape.mesh);
}
std::shared_ptr<TrackPlan> Stage::FindTrack(const std::string& name, const Object* user) {
    if (!tracks.contains(name))
        DropUnused(tracks);
    return Find<TrackPlan>(tracks, art.track, name, "track", user, NoTrack);
}

Ref<Camera> Stage::MainCamera() const {
    static const Name tag("MainCamera");
    Camera* main = nullptr;
    for (Camera* camera : cameras) {
        if (camera->Owner().Tag() == tag)
            return camera;
        if (!main && !camera->picture)
            main = camera;
    }
    return main;
}

void Stage::Read(Texture& texture) {
    if (!texture.Drawn())
        return;
    if (readBack)
        readBack(texture);
    else
        texture.Pixels().assign(static_cast<std::size_t>(texture.Width() * texture.Height()),
                                Texture::Pixel(0, 0, 0, 255));
}

std::shared_ptr<Texture> Stage::Keep(Texture& texture) {
    Read(texture);
    auto kept = std::make_shared<Texture>(texture.Width(), texture.Height());
    kept->Pixels() = texture.Pixels();
    kept->smooth = texture.smooth;
    return kept;
}

const Daylight& Stage::OfPlace() {
    static const std::string clear = "clear";
    Landscape* const place = landscapes.empty() ? nullptr : landscapes.back();
    const std::shared_ptr<const TrackPlan> track = place ? place->Track() : nullptr;
    return *FindDaylight(track && !track->sky.empty() ? track->sky : clear,
                         place ? &place->Owner() : nullptr);
}

Daylight Stage::Between(const Sky& sky, const std::string& from, const std::string& to, float share) {
    const Daylight& first = from.empty() ? OfPlace() : *FindDaylight(from, &sky.Owner());
    return to.empty() ? first : Mix(first, *FindDaylight(to, &sky.Owner()), glm::clamp(share, 0.0f, 1.0f));
}

void Stage::MixSky() {
    if (skies.empty()) {
        if (!landscapes.empty())
            air.daylight = OfPlace();
        return;
    }
    const Sky& sky = *skies.back();
    air.daylight = Between(sky, sky.from, sky.to, sky.blend);
    if (sky.lowFrom.empty())
        return;
    const Daylight low = Between(sky, sky.lowFrom, sky.lowTo, sky.lowBlend);
    air.daylight.horizon = low.horizon;
    air.daylight.glow = low.glow;
    air.daylight.haze = low.haze;
}

void Stage::Present() {
    const auto seconds = static_cast<float>(world.clock.Delta());
    for (Particles* each : particles)
        each->Move(seconds);
    for (Trail* each : trails)
        each->Move(seconds);
    MixSky();
}
