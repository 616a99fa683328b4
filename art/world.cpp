/*
 * Turns names into recipes, functions that make a mesh, texture, material, daylight, scenery or
 * track plan when they are called. A finder looks at a name and answers an empty recipe if it is
 * not its own, so finders can be chained; MakeWorldArt chains them into one shelf for each kind of
 * thing. Names of circuits go through FindCircuit, which reads and checks the text while the name
 * is looked up, but leaves parsing and building to the recipe. Recipes may run long after the
 * lookup, so they hold copies of what they need.
 */
#include "art/world.h"
#include "art/car/kit.h"
#include "art/car/sponsors.h"
#include "art/circuit/build.h"
#include "art/circuit/plants.h"
#include "art/circuit/theme.h"
#include "art/earth.h"
#include "art/kit/lettering.h"
#include "art/kit/noise.h"
#include "art/maps.h"
#include "art/meshes.h"
#include "art/people/people.h"
#include "art/sets/sets.h"
#include "art/specks.h"
#include "engine/stage/png.h"

namespace {
using Reader = std::function<std::optional<std::string>(const std::string&)>;

// The first of some shelves that knows a name.
template <class T> ArtSource::Shelf<T> AnyOf(std::vector<ArtSource::Shelf<T>> shelves) {
    // The new shelf owns the list. Order decides: the first recipe that is not empty wins, and the
    // shelves after it are not asked.
    return [shelves = std::move(shelves)](const std::string& name) {
        for (const ArtSource::Shelf<T>& shelf : shelves)
            if (ArtSource::Recipe<T> recipe = shelf(name))
                return recipe;
        return ArtSource::Recipe<T>();
    };
}

// Those that need nothing but a shader are called like it.
ArtSource::Recipe<Material> FindPlainMaterial(const std::string& name) {
    // A new shader that needs no settings has only to be added here; its name then serves as the
    // name of the material too.
    for (const char* shader : {"solid", "painted", "flat", "glass", "clear", "added", "shade", "skid", "line",
                               "rain", "bar", "blocks", "plant"})
        if (name == shader)
            return [name] {
                auto material = std::make_shared<Material>();
                material->name = material->shader = name;
                return material;
            };
    return {};
}

// Lightning is seen through any air.
ArtSource::Recipe<Material> FindBolt(const std::string& name) {
    if (name != "bolt")
        return {};
    // The same shader as the plain material "added", but with _Clear set, which FindPlainMaterial
    // has no way to do.
    return [] {
        auto material = std::make_shared<Material>();
        material->name = "bolt";
        material->shader = "added";
        material->Set(Name("_Clear"), 1.0f);
        return material;
    };
}

// "plant/spruce", for scenes that plant their own.
ArtSource::Recipe<Mesh> FindPlant(const std::string& name) {
    // The place in this list is the number that art::Grow gets, so the order must fit it. There
    // must be a name for each of art::plantKinds: one left out would be a null pointer, which the
    // comparison below cannot take.
    constexpr const char* kinds[art::plantKinds] = {"spruce", "pine", "oak",     "birch",  "bush",
                                                    "stone",  "palm", "cypress", "cactus", "scrub"};
    for (int kind = 0; kind < art::plantKinds; ++kind)
        if (name == std::string("plant/") + kinds[kind])
            return [kind] {
                // Two meshes of the same kind, grown at levels 0 and 1. The second hangs on the
                // first and takes over from 48 metres, converted to the units of the art.
                auto close = art::Finished(art::Grow(kind, 0));
                close->simpler = art::Finished(art::Grow(kind, 1));
                close->simplerFrom = 48 * art::UnitsAMetre;
                return close;
            };
    return {};
}

ArtSource::Recipe<Texture> FindNoise(const std::string& name) {
    // Only "detail" repeats. That is settled here as a bool, so the recipe need not keep the name.
    for (const auto& [known, make] : {std::pair("detail", &art::DetailPicture), {"puff", &art::PuffPicture}})
        if (name == known)
            return [make = make, repeats = name == "detail"] {
                auto texture = art::ToTexture(make());
                texture->repeats = repeats;
                return texture;
            };
    return {};
}

// "word/F5": white letters for a sign that stands in the world.
ArtSource::Recipe<Texture> FindWord(const std::string& name) {
    constexpr std::string_view prefix = "word/";
    if (!name.starts_with(prefix))
        return {};
    return [text = name.substr(prefix.size())] {
        constexpr int High = 64; // a letter is half as wide
        // Each byte of the text gets 32 pixels of width, so "F5" makes a picture of 64 by 64. A
        // character of several bytes would take several places.
        art::Image image(High / 2 * static_cast<int>(text.size()), High, art::Rgb(0xffffff, 0));
        art::Write(image, text, 1, 52, High, art::Rgb(0xffffff));
        return art::ToTexture(std::move(image));
    };
}

// "forest" and the other themes of circuits, each also as "forest rain", late on a wet day, and, under clouds
// that pass over it, as "forest overcast" and "forest storm". "clear" is a plain fine day.
ArtSource::Recipe<Daylight> FindDaylight(const std::string& name) {
    // Comes before the themes and asks none of them: it is a Daylight with its default values.
    if (name == "clear")
        return [] { return std::make_shared<Daylight>(); };
    struct Weather {
        const char* end;
        Daylight (*light)(const std::string& theme);
    };
    // Whole names are compared, theme and ending together, so the order of the rows does not
    // matter. The shares of cloud, 0.55 and 1, stand in OfHomes as well: change them together, or
    // a garage has other weather than its circuit.
    static constexpr Weather weathers[] = {
        {"", [](const std::string& theme) { return art::ThemeOf(theme).light; }},
        {" rain", [](const std::string& theme) { return art::ThemeOf(theme, true).light; }},
        {" overcast", [](const std::string& theme) { return art::Clouded(art::ThemeOf(theme), 0.55f); }},
        {" storm", [](const std::string& theme) { return art::Clouded(art::ThemeOf(theme), 1); }},
    };
    for (const std::string& theme : art::ThemeNames())
        for (const Weather& weather : weathers)
            if (name == theme + weather.end)
                return [theme, light = weather.light] {
                    // The theme is worked out only when the recipe runs; the lookup compares names
                    // and no more.
                    return std::make_shared<Daylight>(art::InGame(light(theme)));
                };
    return {};
}

// Cuts the ending off the caller's own string and tells whether it was there. Without it the text
// stays as it was, so several calls in a row can peel off one ending after another.
bool TakeEnd(std::string& text, std::string_view end) {
    if (!text.ends_with(end))
        return false;
    text.resize(text.size() - end.size());
    return true;
}

// A circuit in a landscape that nobody can build is none. Without a word about it, it lies in a forest.
bool HasKnownTheme(const std::string& text) {
    // Looks at each place where the word stands, not just the first, and one unknown theme is
    // enough to refuse the text.
    constexpr std::string_view word = "theme ";
    for (std::size_t row = text.find(word); row != text.npos; row = text.find(word, row + 1)) {
        // In "theme forest\n" from is 6 and to is 12, which leaves "forest". If the text ends with
        // the name, to is npos and substr simply stops at the end.
        const std::size_t from = row + word.size(), to = text.find_first_of(" \n\r", from);
        if (std::ranges::count(art::ThemeNames(), text.substr(from, to - from)) == 0)
            return false;
    }
    return true;
}

// "valdor mirror alt" is the same text as "valdor", read another way.
std::function<art::Circuit()> FindCircuit(const Reader& read, std::string name) {
    // The endings are taken from the back, so " alt" must be tried first: "valdor mirror alt"
    // becomes "valdor mirror", then "valdor". In "valdor alt mirror" only " mirror" goes, and
    // "valdor alt" is looked for as a circuit.
    const bool alternative = TakeEnd(name, " alt"), mirrored = TakeEnd(name, " mirror");
    std::optional<std::string> text = read("tracks/" + name);
    if (!text || !HasKnownTheme(*text))
        return {};
    // Keeps the text, not the circuit: each call parses it anew and hands out a circuit of its
    // own.
    return [text = std::move(*text), alternative, mirrored] {
        return art::Circuit(text, alternative, mirrored);
    };
}

// How to make something of a circuit.
template <class T, class Build> ArtSource::Shelf<T> OfCircuits(const Reader& read, Build build) {
    // An unknown circuit must give an empty recipe here, at the lookup. Once a recipe is handed
    // out, AnyOf asks no further shelf.
    return [read, build](const std::string& name) {
        const std::function<art::Circuit()> circuit = FindCircuit(read, name);
        return circuit ? ArtSource::Recipe<T>([circuit, build] { return build(circuit()); })
                       : ArtSource::Recipe<T>();
    };
}

// "home/valdor": the team's garage, its door open to that circuit; as daylight also "home/valdor overcast" and
// "home/valdor storm".
template <class T, class Build> ArtSource::Shelf<T> OfHomes(const Reader& read, Build build) {
    return [read, build](const std::string& name) {
        constexpr std::string_view prefix = "home/";
        // A name without the prefix, or with nothing after it, leaves place empty, and nothing is
        // read.
        std::string place = name.starts_with(prefix) ? name.substr(prefix.size()) : "";
        // "home/valdor overcast" gives clouds 0.55 and the place "valdor". The ending must be off
        // before FindCircuit sees the place, as it would become part of the name to read.
        const float clouds = TakeEnd(place, " storm") ? 1 : TakeEnd(place, " overcast") ? 0.55f : 0;
        const std::function<art::Circuit()> circuit = place.empty() ? nullptr : FindCircuit(read, place);
        return circuit ? ArtSource::Recipe<T>([circuit, build, clouds] {
            // Of the circuit only its theme is used.
            return build(art::ThemeOf(circuit().theme), clouds);
        })
                       : ArtSource::Recipe<T>();
    };
}

ArtSource::Recipe<Texture> FindSponsors(const std::string& name) {
    return name == "sponsors" ? ArtSource::Recipe<Texture>(art::Sponsors) : nullptr;
}

// "sight/valdor": a view of the circuit, taken by tools/sights.sh.
ArtSource::Shelf<Texture> Sights(const Reader& read) {
    return [read](const std::string& name) -> ArtSource::Recipe<Texture> {
        constexpr std::string_view prefix = "sight/";
        // The bytes are read at the lookup, since only that tells whether there is a picture;
        // decoding them waits for the recipe. So the reader is asked for "sights/valdor.png" too,
        // not for circuits alone.
        const auto bytes = name.starts_with(prefix) ? read("sights/" + name.substr(prefix.size()) + ".png")
                                                    : std::optional<std::string>();
        return bytes ? ArtSource::Recipe<Texture>([bytes] { return ReadPng(*bytes); }) : nullptr;
    };
}

ArtSource::Shelf<Texture> Minimaps(const Reader& read) {
    return [read](const std::string& name) -> ArtSource::Recipe<Texture> {
        constexpr std::string_view prefix = "minimap/";
        // Goes through FindCircuit, so "minimap/valdor mirror" works as well and shows the circuit
        // as it is driven then.
        const std::function<art::Circuit()> circuit =
            name.starts_with(prefix) ? FindCircuit(read, name.substr(prefix.size())) : nullptr;
        return circuit ? ArtSource::Recipe<Texture>([circuit] { return art::PaintMinimap(circuit()); })
                       : nullptr;
    };
}
} // namespace

// Without a picture, two finders are exchanged, those for the meshes and the materials of cars.
// All other shelves are the same.
ArtSource MakeWorldArt(Reader read, bool drawn) {
    ArtSource art;
    art.mesh = AnyOf<Mesh>({FindMesh, FindPlant, art::FindEarth, drawn ? art::FindCarMesh : art::FindCarForm,
                            art::FindSetMesh, art::FindPersonMesh});
    art.expect = [](const std::string& mesh) {
        art::ExpectCarMesh(mesh);
        art::ExpectPersonMesh(mesh);
    };
    art.texture = AnyOf<Texture>({FindNoise, FindSpeck, FindWord, art::FindEarthPicture, Minimaps(read),
                                  Sights(read), FindSponsors, art::FindLivery, art::FindPersonPicture});
    art.material =
        AnyOf<Material>({FindPlainMaterial, FindBolt, art::FindEarthMaterial,
                         drawn ? art::FindLiveryMaterial : art::FindBareLivery, art::FindPersonMaterial});
    art.daylight =
        AnyOf<Daylight>({FindDaylight, art::FindSetLight, OfHomes<Daylight>(read, art::HomeLight)});
    art.scenery = AnyOf<Scenery>(
        {art::FindSet, OfHomes<Scenery>(read, art::BuildHome), OfCircuits<Scenery>(read, art::BuildScenery)});
    // A home has a plan too, an empty one, so that its name is found on this shelf as it is among
    // the sceneries. Homes come before circuits, so a known "home/valdor" is not looked for as a
    // circuit of that whole name.
    art.track = AnyOf<TrackPlan>(
        {art::FindSetPlan,
         OfHomes<TrackPlan>(read, [](const art::Theme&, float) { return std::make_shared<TrackPlan>(); }),
         OfCircuits<TrackPlan>(read, art::BuildPlan)});
    return art;
}
