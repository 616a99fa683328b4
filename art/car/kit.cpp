#include "art/car/kit.h"
#include "art/car/livery.h"
#include "art/car/sponsors.h"
#include "engine/base/text.h"
#include <array>
#include <future>

namespace art {
namespace {
constexpr const char* PieceNames[PIECES] = {"body",        "front-wing",       "rear-wing",
                                            "front-wheel", "rear-wheel",       "steering",
                                            "driver",      "front-wheel-fast", "rear-wheel-fast"};
constexpr float Changes[] = {15 * UnitsAMetre, 45 * UnitsAMetre}; // to the simpler meshes

struct Model {
    std::array<std::shared_ptr<Mesh>, PIECES> pieces;
    std::shared_ptr<const PaintMap> map; // large: goes when the teams' liveries are painted
    std::map<std::string, std::shared_future<std::shared_ptr<Texture>>> liveries;
};

Model BuildModel(const Era& era) {
    std::array<CarShape, 3> levels{BuildCar(era, 0)};
    auto map = std::async(std::launch::async, [&] { return MapPaint(era, levels[0], 1024); });
    auto middle = std::async(std::launch::async, [&] { return BuildCar(era, 1, &levels[0]); });
    levels[2] = BuildCar(era, 2, &levels[0]);
    levels[1] = middle.get();
    Model model{{}, std::make_shared<const PaintMap>(map.get()), {}};
    for (std::size_t piece = 0; piece < PIECES; ++piece) {
        std::shared_ptr<Mesh> simpler;
        for (std::size_t level = 3; level-- > 0;) {
            const std::shared_ptr<Mesh> mesh = Finished(std::move(levels[level].piece[piece]));
            mesh->simpler = simpler;
            mesh->simplerFrom = simpler ? Changes[level] : 0;
            simpler = mesh;
        }
        model.pieces[piece] = simpler;
    }
    return model;
}

Model& ModelOf(const Era& era) {
    static std::map<const Era*, Model> models;
    if (const auto found = models.find(&era); found != models.end())
        return found->second;
    return models.emplace(&era, BuildModel(era)).first->second;
}

constexpr int Patterns = 5;

// Red stands for the first colour, green for the second, blue for white. Its sponsors are decals.
Team OwnTeam(int pattern) {
    return {"", "", "", 0xff0000, 0x00ff00, 0x0000ff, pattern, 1, 0x0000ff};
}

void Paint(Model& model, const Era& era, const std::string& name, const Team& team) {
    // A finished task is kept as long as its texture, and with it all that it holds: so it lets go of the
    // map.
    model.liveries[name] =
        std::async(std::launch::async, [map = model.map, paint = PaintCar(era, *model.map, team)]() mutable {
            auto texture = ToTexture(paint());
            texture->passes = true;
            paint = nullptr;
            map.reset();
            return texture;
        }).share();
}

// A single car needs one livery. Who asks for a second one will want all: they are painted beside each other.
std::shared_ptr<Texture> Livery(const Era& era, const std::string& name) {
    Model& model = ModelOf(era);
    if (!model.liveries.contains(name)) {
        if (!model.map)
            model.map = std::make_shared<const PaintMap>(MapPaint(era, BuildCar(era, 0), 1024));
        if (name.starts_with("own"))
            Paint(model, era, name, OwnTeam(name.back() - '0'));
        else if (model.liveries.empty())
            Paint(model, era, name, Teams().at(std::size_t(name.back() - '0')));
        else {
            for (std::size_t team = 0; team < Teams().size(); ++team)
                if (!model.liveries.contains(std::to_string(team)))
                    Paint(model, era, std::to_string(team), Teams()[team]);
            model.map.reset();
        }
    }
    return model.liveries.at(name).get();
}

const Era* Find(std::string_view name) {
    for (const Era& era : Eras())
        if (era.name == name)
            return &era;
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
    for (int i = 0; i < int(Teams().size()); ++i)
        if (words[2] == std::to_string(i) || (i < Patterns && words[2] == "own" + std::to_string(i)))
            return {Find(words[1]), std::string(words[2])};
    return {};
}
} // namespace

ArtSource::Recipe<Mesh> FindCarMesh(const std::string& name) {
    const std::vector<std::string_view> words = Split(name, '/');
    if (words.size() != 3 || words[0] != "car" || !Find(words[1]))
        return {};
    for (std::size_t piece = 0; piece < PIECES; ++piece)
        if (words[2] == PieceNames[piece])
            return [era = Find(words[1]), piece] { return ModelOf(*era).pieces[piece]; };
    return {};
}

ArtSource::Recipe<Texture> FindLivery(const std::string& name) {
    const Worn worn = ReadLivery(name);
    if (!worn.era)
        return {};
    return [worn] { return Livery(*worn.era, worn.name); };
}

ArtSource::Recipe<Material> FindLiveryMaterial(const std::string& name) {
    const Worn worn = ReadLivery(name);
    if (!worn.era)
        return {};
    return [name, own = worn.name.starts_with("own")] {
        auto material = std::make_shared<Material>();
        material->name = name;
        material->shader = own ? "livery" : "lacquer";
        if (own) {
            material->Set(Name("_LiveryCol_A"), Colour{0.85f, 0.1f, 0.12f, 1});
            material->Set(Name("_LiveryCol_B"), Colour{1, 1, 1, 1});
            material->Set(Name("_Sponsors"), Sponsors());
        }
        material->Set(Name("_MainTex"), FindLivery(name)());
        return material;
    };
}
} // namespace art
