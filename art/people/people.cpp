/*
 * Turns names into recipes that make the meshes, pictures and materials of people. A mesh name
 * loses its "person/" and is looked for among the numbered parts, then among growths, worn things
 * and trophies; Model runs the maker found, scales the result and adds its reversed triangles.
 * ExpectPersonMesh can start that work early on another thread, and the recipe from FindPersonMesh
 * later takes the result out of a shared map, or makes the mesh itself if nothing was begun. Names
 * that a finder does not know give an empty recipe, which callers test for.
 */
#include "art/people/people.h"
#include "art/kit/helmets.h"
#include "art/people/body.h"
#include "art/people/face.h"
#include "art/people/trophies.h"
#include "art/people/wear.h"
#include <future>
#include <set>

namespace art {
namespace {
constexpr float HeadSize = 0.165f; // metres, half its width
constexpr float LineWidth = 0.006f;

struct Row { // "NAME/0", "NAME/1" ...; a single one has no number
    std::string_view name;
    int count;
    void (*make)(Mesh& mesh, int number);
};
// A maker gets only a number, so large, thin and lipped variants are rows of their own. A count of
// 0 still means one mesh, found by the bare name.
constexpr Row Rows[] = {
    {"skull", SkullCount, AddSkull},
    {"eyes", 0, [](Mesh& mesh, int) { AddEyes(mesh, false); }},
    {"eyes-large", 0, [](Mesh& mesh, int) { AddEyes(mesh, true); }},
    {"lids", MoodCount, [](Mesh& mesh, int mood) { AddLids(mesh, mood, false); }},
    {"lids-large", MoodCount, [](Mesh& mesh, int mood) { AddLids(mesh, mood, true); }},
    {"brows", MoodCount, [](Mesh& mesh, int mood) { AddBrows(mesh, mood, true); }},
    {"brows-thin", MoodCount, [](Mesh& mesh, int mood) { AddBrows(mesh, mood, false); }},
    {"mouth", MoodCount, [](Mesh& mesh, int mood) { AddMouth(mesh, mood, false); }},
    {"mouth-lips", MoodCount, [](Mesh& mesh, int mood) { AddMouth(mesh, mood, true); }},
    {"helmet", HelmetShapes, AddHelmet},
    {"shoulders", 0, [](Mesh& mesh, int) { AddShoulders(mesh); }},
    {"body", PoseCount, [](Mesh& mesh, int pose) { AddBody(mesh, pose); }},
};

// The same triangles again, seen from behind. Makers begin a second part where thin things have no line.
void AddLine(Mesh& mesh) {
    // With 300 corners and a first part that ends at 240, only those 240 are repeated: `parts`
    // becomes {300} and the mesh ends with 540 corners. Swapping the last two corners of a
    // triangle turns it round.
    const std::size_t lined = mesh.parts.empty() ? mesh.corners.size() : mesh.parts.front();
    mesh.parts = {mesh.corners.size()};
    mesh.corners.reserve(mesh.corners.size() + lined);
    for (std::size_t i = 0; i < lined; i += 3)
        mesh.AddTriangle(mesh.corners[i], mesh.corners[i + 2], mesh.corners[i + 1]);
}

// Makers work in shares of half a head's width, bodies included, and the scaling here brings them
// to metres: a head 2.7 high becomes about 0.45. AddLine comes last because it repeats the corners
// as Finished leaves them.
std::shared_ptr<Mesh> Model(const std::function<void(Mesh&)>& make) {
    Mesh mesh;
    make(mesh);
    for (MeshPoint& point : mesh.points)
        point.at *= HeadSize;
    std::shared_ptr<Mesh> done = Finished(std::move(mesh));
    AddLine(*done);
    return done;
}

// On a mismatch `text` is left as it was, so the caller can go on with it.
bool TakeStart(std::string_view& text, std::string_view start) {
    if (!text.starts_with(start))
        return false;
    text.remove_prefix(start.size());
    return true;
}

// Of a helmet: four colours of its pattern. Below them lies the visor's.
constexpr int HelmetCount = 62;
std::shared_ptr<Texture> HelmetColours(int number) {
    constexpr int set[][4] = {
        {0xe0342e, 0xffffff, 0xe0342e, 0x14161f}, {0x2f6fe0, 0xffd24a, 0xffffff, 0x2f6fe0},
        {0x1f9a5c, 0xffffff, 0x1f9a5c, 0xffc62a}, {0xffffff, 0xe0342e, 0xffffff, 0x2f6fe0},
        {0x14161f, 0xff9326, 0x14161f, 0xffffff}, {0xffc62a, 0x14161f, 0xffc62a, 0xe0342e},
        {0xff86b8, 0xffffff, 0x6c2bd0, 0xff86b8}, {0x17b8b0, 0x10284e, 0xffffff, 0x17b8b0},
        {0x6c2bd0, 0xffd24a, 0x6c2bd0, 0xffffff}, {0xf6e6b8, 0x8a1020, 0xf6e6b8, 0x8a1020},
        {0xff5200, 0xffffff, 0x10284e, 0xff5200}};
    auto colours = std::make_shared<Texture>(4, 2);
    for (int i = 0; i < 4; ++i) {
        // Numbers wrap round the eleven sets, so helmet 13 wears set 2. The first row is the one
        // HelmetPattern's height picks from; the second, all one colour, is for the visor.
        colours->Pixels()[std::size_t(i)] = Rgb(set[number % int(std::size(set))][i]);
        colours->Pixels()[std::size_t(i + 4)] = Rgb(0x1b2740);
    }
    // Without smoothing a height of 0.3 gives exactly the second colour, and no mixture at the
    // edges.
    colours->smooth = colours->blurs = false;
    return colours;
}

// For people without a team.
std::shared_ptr<Texture> SuitColours() {
    auto colours = std::make_shared<Texture>(16, 1);
    constexpr int team[] = {0x39456e, 0x39456e, 0xf4f4f4}, trims[] = {0xffffff, 0xc6c6c6, 0x909090, 0x181818};
    for (int i = 0; i < 16; ++i)
        colours->Pixels()[std::size_t(i)] = Rgb(i < 12 ? team[i / 4] : trims[i - 12]);
    colours->smooth = colours->blurs = false;
    return colours;
}

struct Tones {
    std::string_view name;
    std::vector<int> colours;
};
const Tones& TonesOf(bool hair) {
    static const Tones skin{"skin/",
                            {0xecb890, 0xd89868, 0xbc7a4c, 0x96592f, 0x6f3f22, 0xf0c4a4, 0xd0906c, 0xb06a44}},
        hairs{"hair/",
              {0x2a1a17, 0x5a3320, 0x8c5426, 0xb8622a, 0xe0a83c, 0xf2d488, 0x1a1c26, 0x6c6c78, 0xb8bac4,
               0xe8e6e2, 0xd8483a, 0x3a78d0}};
    return hair ? hairs : skin;
}
} // namespace

namespace {
ArtSource::Recipe<Mesh> FindRecipe(const std::string& name) {
    std::string_view rest = name;
    if (!TakeStart(rest, "person/"))
        return {};
    // Rows are tried first, so "mouth/3" is found here and a bare "mouth" is not. The recipe may
    // refer to its row because the table lives as long as the program.
    for (const Row& row : Rows)
        for (int i = 0; i < std::max(row.count, 1); ++i)
            if (rest == (row.count ? std::string(row.name) + "/" + std::to_string(i) : row.name))
                return [&row, i] { return Model([&](Mesh& mesh) { row.make(mesh, i); }); };
    // The first finder that knows the name wins. `rest` looks into the caller's string, so makers
    // must not keep it.
    for (const auto find : {FindGrowth, FindWorn, FindTrophy})
        if (const auto make = find(rest))
            return [make] { return Model(make); };
    return {};
}

// There is no lock: expecting and fetching must take place on one thread. The workers run plain
// recipes that do not touch this map.
auto& Begun() { // that nobody has fetched yet
    static std::map<std::string, std::future<std::shared_ptr<Mesh>>> meshes;
    return meshes;
}
} // namespace

// A head has a dozen parts: made side by side, a screen does not wait for them.
void ExpectPersonMesh(const std::string& name) {
    static std::set<std::string> known; // scenes keep what they have seen
    if (ArtSource::Recipe<Mesh> recipe = name.starts_with("person/") ? FindRecipe(name) : nullptr)
        if (known.insert(name).second)
            Begun()[name] = std::async(std::launch::async, std::move(recipe));
}

ArtSource::Recipe<Mesh> FindPersonMesh(const std::string& name) {
    const ArtSource::Recipe<Mesh> recipe = FindRecipe(name);
    return recipe ? [name, recipe] {
        // The search happens when the recipe runs, not when it is found, so work begun in between
        // is still used.
        const auto begun = Begun().find(name);
        if (begun == Begun().end())
            return recipe();
        // Waits if the thread is not done yet. A future gives its result only once, so the entry
        // goes, and a later run makes the mesh anew.
        std::shared_ptr<Mesh> mesh = begun->second.get();
        Begun().erase(begun);
        return mesh;
    } : recipe;
}

ArtSource::Recipe<Texture> FindPersonPicture(const std::string& name) {
    if (name == "person/paint")
        return PaintPicture;
    return {};
}

namespace {
ArtSource::Recipe<Material> OneValue(const std::string& name, const char* shader, Name value,
                                     const ShaderValues::Value& is) {
    // The value is copied, so a texture lives as long as the recipe. `shader` is only a pointer
    // and must be a literal or last as long.
    return [name, shader, value, is] {
        auto material = std::make_shared<Material>();
        material->name = name;
        material->shader = shader;
        std::visit([&](const auto& known) { material->Set(value, known); }, is);
        return material;
    };
}
} // namespace

ArtSource::Recipe<Material> FindPersonMaterial(const std::string& name) {
    const auto made = [&](const char* shader, Name value, const ShaderValues::Value& is) {
        return OneValue(name, shader, value, is);
    };
    static const Name colour("_Color"), picture("_MainTex");
    // Static, like the names above, so that the recipe for ink can use it without a capture.
    static const auto flat = [](int bits) { return glm::vec4(Rgb(bits)) / 255.0f; };
    if (name == "ink")
        return [] {
            auto material = std::make_shared<Material>();
            material->name = material->shader = "ink";
            material->Set(colour, flat(0x14161f));
            material->Set(Name("_Line"), LineWidth);
            return material;
        };
    if (name == "person/paint") {
        static const std::shared_ptr<Texture> paint = PaintPicture();
        return made("solid", picture, paint);
    }
    // A trophy that is not won yet, one that is, and one that the player has not seen.
    for (const auto& [known, tone] :
         {std::pair("trophy/locked", 0x3c3836), {"trophy/won", 0xc0c0c0}, {"trophy/new", 0xc0c0c0}})
        if (name == known)
            return made("solid", colour, flat(tone));
    if (name == "suit") {
        static const std::shared_ptr<Texture> suit = SuitColours();
        return made("solid", picture, suit);
    }
    // Suits of the player's team, cut four ways from one picture that the game gives them.
    constexpr Vec2 cuts[] = {{1, 0}, {1, 0.25f}, {1, 0.5f}, {0.5f, 0}};
    // The scale and offset leave the height at 0.85 throughout and move only along the picture:
    // for "attire/1" a share of 0.2 becomes 0.45.
    for (int i = 0; i < int(std::size(cuts)); ++i)
        if (name == "attire/" + std::to_string(i))
            return [name, cut = cuts[i]] {
                auto material = std::make_shared<Material>();
                material->name = name;
                material->SetScale(picture, {cut.x, 0});
                material->SetOffset(picture, {cut.y, 0.85f});
                return material;
            };
    // Unlike the paint and the suit, these colours are made anew each time the name is looked up.
    for (int i = 0; i < HelmetCount; ++i)
        if (name == "helmet/" + std::to_string(i))
            return made("solid", picture, HelmetColours(i));
    for (const bool hair : {false, true}) {
        const Tones& tones = TonesOf(hair);
        for (std::size_t i = 0; i < tones.colours.size(); ++i)
            if (name == std::string(tones.name) + std::to_string(i))
                return made("solid", colour, flat(tones.colours[i]));
    }
    return {};
}
} // namespace art
