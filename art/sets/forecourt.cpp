// What one sees from the garage through its open door: the pit lane, its wall, woods and hills.
#include "art/circuit/build.h"
#include "art/circuit/pen.h"
#include "art/circuit/plants.h"
#include "art/circuit/theme.h"
#include "art/sets/builders.h"

namespace art {
namespace {
using Finish = Scenery::Finish;

struct Forecourt {
    const Theme& theme;
    float wall;
    Mesh road{}, built{};
    Pen pen{&built};
    Random rng{41};

    void Stripe(float from, float to, int colour, bool grass) {
        const float half = 60, low = -0.02f;
        AddQuad(road, {-half, low, wall - from}, {half, low, wall - from}, {half, low, wall - to},
                {-half, low, wall - to}, Rgb(colour, grass ? 1 : 0), 0);
    }
    void Ground() {
        Stripe(0, 9, 0x6a6e78, false);
        Stripe(9.6f, 13, theme.grass[0], true);
        Stripe(13, 26, theme.road, false);
        Stripe(26, 150, theme.grass[1], true);
        for (const float z : {4.0f, 8.6f}) // of the lane
            pen.Floor(-60, wall - z - 0.12f, 60, wall - z, 0.01f, 0xf4f4f0);
    }
    void Wall() {
        pen.Box({-60, 0, wall - 9.6f}, {60, 1.05f, wall - 9.2f}, 0xd4d8de);
        for (int i = -12; i <= 12; ++i)
            pen.Sheet(float(i) * 4.4f - 2.0f, 0.12f, float(i) * 4.4f + 2.0f, 0.95f, wall - 9.18f, 0xffffff,
                      adverts, Advert(i * 5 + 40));
        for (int i = -14; i <= 14; ++i) // kerb stones on the far side of the road
            pen.Box({float(i) * 4, 0, wall - 26.9f}, {float(i) * 4 + 2, 0.09f, wall - 26}, theme.kerb[0]);
    }
    int Kind() {
        const auto pick = [&](std::initializer_list<int> kinds) {
            return kinds.begin()[rng.Bits() % kinds.size()];
        };
        return theme.mood == Mood::forest ? (theme.water ? pick({cypress, oak, birch}) : pick({spruce, pine}))
               : theme.mood == Mood::harbour ? pick({palm, cypress})
                                             : pick({cactus, scrub, stone});
    }
    void Woods(Scenery& to) {
        for (int kind = 0; kind < plantKinds; ++kind) {
            Mesh plant = Grow(kind, 0);
            if (theme.snow)
                SnowOn(plant);
            const auto mesh = Finished(std::move(plant));
            to.kinds.push_back({{{mesh, Finish::Plant, 0}}, mesh});
        }
        const auto first = to.copies.size();
        for (int i = 0; i < 60; ++i) {
            const Vec3 at(rng.Between(-70, 70), 0, wall - rng.Between(62, 140));
            const float size = rng.Between(0.7f, 1.1f);
            const mat4 place =
                scale(rotate(translate(mat4(1), at), rng.Between(0, 6), {0, 1, 0}), Vec3(size));
            const bool turned = rng.Between(0, 1) < theme.turned;
            const Vec3 green =
                theme.mood == Mood::desert ? Vec3(0.50f, 0.55f, 0.32f) : Vec3(0.36f, 0.56f, 0.24f);
            to.copies.push_back({ToGame(place), vec4(turned ? theme.leaves : green, 0), ToUnits(at),
                                 8 * UnitsAMetre, Kind()});
        }
        to.groups.push_back({ToUnits({0, 0, wall - 100}), 90 * UnitsAMetre, first, to.copies.size() - first});
    }
};
} // namespace

void BuildForecourt(Scenery& to, const Theme& theme, float wall) {
    Forecourt place{theme, wall};
    place.Ground();
    place.Wall();
    place.Woods(to);
    for (MeshPoint& point : place.built.points)
        point.normal.w = 0; // out of the lamps' reach
    to.parts.push_back({.mesh = Finished(std::move(place.road)), .finish = Finish::Road});
    to.parts.push_back({.mesh = Finished(std::move(place.built)), .finish = Finish::Built, .shades = true});
    to.parts.push_back({.mesh = Finished(HillsBefore(theme)), .finish = Finish::Backdrop});
}
} // namespace art
