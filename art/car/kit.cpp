#include "art/car/kit.h"
#include "art/car/helmet.h"
#include "art/car/livery.h"
#include "art/car/sponsors.h"
#include "art/kit/helmets.h"
#include "engine/base/text.h"
#include <array>
#include <future>

namespace art {
namespace {
constexpr std::string_view PieceNames[PIECES] = {"body",        "front-wing",       "rear-wing",
                                                 "front-wheel", "rear-wheel",       "steering",
                                                 "driver",      "front-wheel-fast", "rear-wheel-fast"};
constexpr float Changes[] = {15 * UnitsAMetre, 45 * UnitsAMetre}; // to the simpler meshes

// All of it is made on threads; who needs a part waits for it.
struct Model {
    using Pieces = std::array<std::shared_ptr<Mesh>, PIECES>;
    std::shared_future<Pieces> pieces;
    // Where on the car each texel lies. Large: let go when the teams' liveries have been begun.
    std::shared_future<std::shared_ptr<const PaintMap>> map;
    std::map<std::string, std::shared_future<std::shared_ptr<Texture>>> liveries;
};

// A finished task is kept as long as what it made, with all that it holds: so each lets go of what is large.
template <class Work> auto Begin(Work&& work) {
    return std::async(std::launch::async, std::forward<Work>(work)).share();
}

Model BeginModel(const Era& era) {
    using Levels = std::array<CarShape, 3>;
    auto full = Begin([&era] { return std::make_shared<Levels>(Levels{BuildCar(era, 0)}); });
    Model model;
    model.map = Begin([&era, full]() mutable {
        auto map = std::make_shared<const PaintMap>(MapPaint(era, (*full.get())[0], 1024));
        full = {};
        return map;
    });
    model.pieces = Begin([&era, full, map = model.map]() mutable {
        Levels& levels = *full.get();
        auto middle = std::async(std::launch::async, [&] { return BuildCar(era, 1, &levels[0]); });
        levels[2] = BuildCar(era, 2, &levels[0]);
        levels[1] = middle.get();
        map.wait(); // it reads what is taken apart now
        map = {};
        Model::Pieces pieces;
        for (std::size_t piece = 0; piece < PIECES; ++piece) {
            std::shared_ptr<Mesh> simpler;
            for (std::size_t level = 3; level-- > 0;) {
                const std::shared_ptr<Mesh> mesh = Finished(std::move(levels[level].piece[piece]));
                mesh->simpler = simpler;
                mesh->simplerFrom = simpler ? Changes[level] : 0;
                simpler = mesh;
            }
            pieces[piece] = simpler;
        }
        full = {};
        return pieces;
    });
    return model;
}

Model& ModelOf(const Era& era) {
    static std::map<const Era*, Model> models;
    if (const auto found = models.find(&era); found != models.end())
        return found->second;
    return models.emplace(&era, BeginModel(era)).first->second;
}

std::shared_ptr<Mesh> FormOf(const Era& era, std::size_t piece) {
    static std::map<const Era*, Model::Pieces> forms;
    const auto [form, isNew] = forms.try_emplace(&era);
    if (isNew)
        std::ranges::transform(FormCar(era, 0).piece, form->second.begin(),
                               [](Mesh& mesh) { return Finished(std::move(mesh)); });
    return form->second[piece];
}

// The same wheel with other marks. From afar it has none: then it is the same mesh.
std::shared_ptr<Mesh> Marked(const std::shared_ptr<Mesh>& soft, const Marks& marks) {
    auto wheel = std::make_shared<Mesh>(*soft);
    bool changed = false;
    for (MeshPoint& point : wheel->points)
        for (const u8vec4 Marks::*which : {&Marks::sharp, &Marks::blurred})
            if (u8vec3(point.colour) == u8vec3(MARKS[0].*which)) {
                point.colour = u8vec4(u8vec3(marks.*which), point.colour.a); // alpha is the light on it
                changed = true;
            }
    if (wheel->simpler)
        wheel->simpler = Marked(wheel->simpler, marks);
    return changed ? wheel : soft;
}

constexpr int Patterns = 5;

// Red stands for the first colour, green for the second, blue for white. Its sponsors are decals.
Team OwnTeam(int pattern) {
    return {"", "", "", 0xff0000, 0x00ff00, 0x0000ff, pattern, 1, 0x0000ff};
}

void Paint(Model& model, const Era& era, const std::string& name, const Team& team) {
    if (model.liveries.contains(name))
        return;
    if (!model.map.valid())
        model.map =
            Begin([&era] { return std::make_shared<const PaintMap>(MapPaint(era, BuildCar(era, 0), 1024)); });
    model.liveries[name] = Begin([&era, map = model.map, team]() mutable {
        auto texture = ToTexture(PaintCar(era, *map.get(), team)());
        texture->passes = true;
        map = {};
        return texture;
    });
}

void PaintAll(Model& model, const Era& era) {
    for (std::size_t team = 0; team < Teams().size(); ++team)
        Paint(model, era, std::to_string(team), Teams()[team]);
    model.map = {};
}

// A single car needs one livery. Who asks for a second one will want all: they are painted beside each other.
std::shared_ptr<Texture> Livery(const Era& era, const std::string& name) {
    Model& model = ModelOf(era);
    if (const std::size_t letters = name.find('+'); letters != name.npos) {
        Team team = Teams().at(std::size_t(name.front() - '0'));
        team.letters = name.substr(letters + 1);
        Paint(model, era, name, team);
    } else if (name.starts_with("own"))
        Paint(model, era, name, OwnTeam(name.back() - '0'));
    else if (model.liveries.empty())
        Paint(model, era, name, Teams().at(std::size_t(name.back() - '0')));
    else if (!model.liveries.contains(name))
        PaintAll(model, era);
    return model.liveries.at(name).get();
}

const Era* Find(std::string_view name) {
    for (const Shell& shell : Shells())
        if (shell.name == name)
            return &shell.shape;
    return nullptr;
}

struct Worn {
    const Era* era = nullptr;
    std::string name;
};
Worn ReadLivery(const std::string& name) {
    const std::vector<std::string_view> words = Split(name, '/');
    if (words.size() != 3 || words[0] != "livery")
        return {};
    const std::string_view team = words[2].substr(0, words[2].find('+'));
    for (int i = 0; i < int(Teams().size()); ++i)
        if (team == std::to_string(i) || (i < Patterns && words[2] == "own" + std::to_string(i)))
            return {Find(words[1]), std::string(words[2])};
    return {};
}

using PieceOf = std::shared_ptr<Mesh> (*)(const Era& era, std::size_t piece);
ArtSource::Recipe<Mesh> FindPiece(const std::string& name, PieceOf make) {
    const std::vector<std::string_view> words = Split(name, '/');
    const Era* era = words.size() == 3 && words[0] == "car" ? Find(words[1]) : nullptr;
    if (!era)
        return {};
    const std::size_t end = std::min(words[2].find('+'), words[2].size());
    const auto found = std::ranges::find(PieceNames, words[2].substr(0, end));
    if (found == std::end(PieceNames))
        return {};
    const auto piece = static_cast<std::size_t>(found - PieceNames);
    if (end == words[2].size())
        return [era, piece, make] { return make(*era, piece); };
    const auto marks = std::ranges::find(MARKS, words[2].substr(end + 1), &Marks::compound);
    if (marks == std::end(MARKS))
        return {};
    return [era, piece, make, marks] { return Marked(make(*era, piece), *marks); };
}

ArtSource::Recipe<Material> FindPaint(const std::string& name, bool bare) {
    const Worn worn = ReadLivery(name);
    if (!worn.era)
        return {};
    return [name, own = worn.name.starts_with("own"), bare] {
        auto material = std::make_shared<Material>();
        material->name = name;
        material->shader = own ? "livery" : "lacquer";
        if (own) {
            material->Set(Name("_LiveryCol_A"), Colour{0.85f, 0.1f, 0.12f, 1});
            material->Set(Name("_LiveryCol_B"), Colour{1, 1, 1, 1});
        }
        if (bare)
            return material;
        if (own)
            material->Set(Name("_Sponsors"), Sponsors());
        material->Set(Name("_MainTex"), FindLivery(name)());
        return material;
    };
}
} // namespace

ArtSource::Recipe<Mesh> FindCarMesh(const std::string& name) {
    const std::vector<std::string_view> words = Split(name, '/');
    if (words.size() < 3 || words[0] != "car" || !Find(words[1]))
        return {};
    for (int pattern = 0; words.size() == 4 && words[2] == "helmet" && pattern < HelmetShapes; ++pattern)
        for (const bool open : {false, true})
            if (words[3] == std::to_string(pattern) + (open ? ".open" : ""))
                return [era = Find(words[1]), pattern, open] { return OwnHelmet(*era, pattern, open); };
    return FindPiece(name,
                     [](const Era& era, std::size_t piece) { return ModelOf(era).pieces.get()[piece]; });
}

ArtSource::Recipe<Mesh> FindCarForm(const std::string& name) {
    const ArtSource::Recipe<Mesh> piece = FindPiece(name, FormOf);
    return piece ? piece : FindCarMesh(name);
}

void ExpectCarMesh(const std::string& name) {
    const std::vector<std::string_view> words = Split(name, '/');
    const Era* era = words.size() == 3 && words[0] == "car" ? Find(words[1]) : nullptr;
    if (!era)
        return;
    Model& model = ModelOf(*era);
    static std::map<const Era*, int> bodies;
    if (words[2] == "body" && words[1] == era->name && ++bodies[era] == 2) // there is a field of them
        PaintAll(model, *era);
}

ArtSource::Recipe<Texture> FindLivery(const std::string& name) {
    const Worn worn = ReadLivery(name);
    if (!worn.era)
        return {};
    return [worn] { return Livery(*worn.era, worn.name); };
}

ArtSource::Recipe<Material> FindLiveryMaterial(const std::string& name) {
    return FindPaint(name, false);
}

ArtSource::Recipe<Material> FindBareLivery(const std::string& name) {
    return FindPaint(name, true);
}
} // namespace art
