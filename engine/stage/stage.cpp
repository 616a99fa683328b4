#include "engine/stage/stage.h"
#include "engine/base/log.h"
#include "engine/stage/landscape.h"
#include "engine/stage/particles.h"
#include "engine/stage/trail.h"

namespace {
constexpr Colour Loud{1, 0, 1, 1};

// A box of one unit in a colour that nobody chooses.
std::shared_ptr<Mesh> LoudBox() {
    auto mesh = std::make_shared<Mesh>();
    for (int side = 0; side < 6; ++side) {
        Vec3 out(0);
        out[side % 3] = side < 3 ? 0.5f : -0.5f;
        // Shifting the components of `out` by one gives a direction at right angles to it: (0.5,
        // 0, 0) gives up (0, 0.5, 0). The cross product is only 0.25 long, so doubling brings it
        // back to half a unit.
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
    // Adding the row number shifts each row by one pixel. Without it, i = 0 and i = 8 would both
    // be even and the squares would become stripes.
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
    // A count of 1 means that the map alone holds the thing. A null entry counts 0 and therefore
    // stays, so a track that was not found is remembered.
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
    // A recipe that throws ends like an unknown name, but its message is added to the log line.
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
    // Only a name that is not yet held clears out the others, and it does so before building, so
    // that old and new need not be in memory together. Whoever wants to keep a scenery must hold
    // its pointer.
    if (!sceneries.contains(name))
        DropUnused(sceneries);
    return Find<Scenery>(sceneries, art.scenery, name, "scenery", user, Plain<Scenery>);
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
        // A tagged camera wins at once, even if it draws into a picture. The fallback skips such
        // cameras, and the result is empty when neither kind is there.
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
    // Must come before the copy, since a camera's texture may have no pixels yet or old ones.
    Read(texture);
    // The copy does not count as drawn, so a later Read leaves its pixels alone.
    auto kept = std::make_shared<Texture>(texture.Width(), texture.Height());
    kept->Pixels() = texture.Pixels();
    kept->smooth = texture.smooth;
    return kept;
}

void Stage::MixSky() {
    if (!skies.empty()) {
        // The sky enabled last decides. With none, and no landscape or renderer either, the
        // daylight stays as it was.
        const Sky& sky = *skies.back();
        // The reference outlives the temporary pointer because the stage's map goes on holding the
        // daylight.
        const Daylight& from = *FindDaylight(sky.from, &sky.Owner());
        const float share = glm::clamp(sky.blend, 0.0f, 1.0f);
        air.daylight = sky.to.empty() ? from : Mix(from, *FindDaylight(sky.to, &sky.Owner()), share);
    } else if (!landscapes.empty() && drawNow) // nobody builds a landscape that nobody sees
        air.daylight = landscapes.back()->Get()->daylight;
}

void Stage::Present() {
    const auto seconds = static_cast<float>(world.clock.Delta());
    for (Particles* each : particles)
        each->Move(seconds);
    for (Trail* each : trails)
        each->Move(seconds);
    MixSky();
}
