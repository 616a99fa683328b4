#include "art/circuit/build.h"
#include "art/circuit/builders.h"
#include "art/circuit/crowd.h"
#include "art/circuit/paint.h"
#include "art/circuit/plants.h"
#include "art/circuit/site.h"
#include "art/kit/together.h"
#include <future>
#include <mutex>

namespace art {
namespace {
using Finish = Scenery::Finish;

void BuildAll(Site& site) {
    PutMasts(site);
    BuildRoad(site);
    BuildBarriers(site);
    BuildPits(site);
    for (const Thing& thing : site.c.things)
        if (thing.kind == "stand")
            BuildStand(site, thing);
        else if (thing.kind == "bridge")
            PutBridge(site, thing.s);
        else if (thing.kind == "screen")
            PutScreen(site, thing);
    PutPosts(site);
    BuildSights(site);
    if (site.th.town)
        BuildTown(site);
    if (site.th.water)
        BuildShore(site);
    site.th.town ? PutBunting(site) : BuildVillages(site);
    PutOnlookers(site);
    BuildAloft(site);
    GrowTrees(site);
    GrowGrass(site);
    site.land.Meshes(site.ground);
    BuildHorizon(site);
}

// Floodlight goes into the points: gloss of built things, texture place of the ground.
void BakeLamps(const Site& site, std::vector<Mesh>& meshes, bool built) {
    Together(int(meshes.size()), [&](int k) {
        for (MeshPoint& point : meshes[k].points)
            if (built)
                point.normal.w = int8_t(127 * site.lamps.At(point.at));
            else
                point.texture.x = site.lamps.At(point.at);
    });
}

// Painted pictures are the same for all circuits, and made once.
const std::vector<std::shared_ptr<Texture>>& Painted(int count, Image (*paint)(int), bool repeats) {
    static std::mutex one;
    const std::lock_guard<std::mutex> turn(one);
    static std::map<Image (*)(int), std::vector<std::shared_ptr<Texture>>> all;
    auto& made = all[paint];
    if (made.empty()) {
        made.resize(std::size_t(count));
        Together(count, [&](int i) {
            made[i] = ToTexture(paint(i));
            made[i]->repeats = repeats;
            made[i]->passes = true; // the graphics card keeps them for the next circuit
        });
    }
    return made;
}

constexpr float Metre = UnitsAMetre;

// Nobody but the graphics card reads these, and they are many.
std::shared_ptr<Mesh> Passing(Mesh&& mesh) {
    const std::shared_ptr<Mesh> done = Finished(std::move(mesh));
    done->passes = true;
    return done;
}

// Fills the lists that the renderer reads.
struct Packer {
    Site& site;
    Scenery& to;

    void Add(std::vector<Mesh>& meshes, const Scenery::Part& like) {
        for (Mesh& mesh : meshes) {
            Scenery::Part& part = to.parts.emplace_back(like);
            part.mesh = Passing(std::move(mesh));
        }
    }
    void AddBuilt() {
        std::vector<Mesh> solid = site.big.Take(), fine = site.small.Take(), high = site.aloft.Take(),
                          wires = site.fences.Take(), tufts = site.blades.Take();
        BakeLamps(site, solid, true);
        BakeLamps(site, fine, true);
        BakeLamps(site, site.ground, false);
        Add(solid, {.mesh = {}, .finish = Finish::Built, .shades = true, .still = true});
        Add(fine, {.mesh = {}, .finish = Finish::Built, .to = 130 * Metre, .shades = true, .small = true});
        Add(high, {.mesh = {}, .finish = Finish::Built});
        Add(wires, {.mesh = {}, .finish = Finish::Wire, .to = 220 * Metre});
        Add(tufts, {.mesh = {}, .finish = Finish::Grass, .to = 50 * Metre});
    }
    void AddGround() {
        Add(site.road, {.mesh = {}, .finish = Finish::Road, .to = 160 * Metre});
        Add(site.roadFar, {.mesh = {}, .finish = Finish::Road, .from = 160 * Metre});
        const float change = 260 * Metre;
        for (Mesh& mesh : site.ground) {
            const auto shared = Passing(std::move(mesh));
            to.parts.push_back({.mesh = shared, .finish = Finish::Land, .to = change, .still = true});
            to.parts.push_back({.mesh = shared, .finish = Finish::LandFar, .from = change});
        }
        Add(site.water, {.mesh = {}, .finish = Finish::Water});
        Add(site.backdrop, {.mesh = {}, .finish = Finish::Backdrop});
    }
    // Near trees stand one by one, far ones as whole groves.
    void AddPlants() {
        static std::vector<Scenery::Kind> known[2]; // the second under snow
        std::vector<Scenery::Kind>& kinds = known[site.th.snow];
        for (int kind = int(kinds.size()); kind < plantKinds; ++kind) {
            const auto grown = [&](int level) {
                Mesh plant = Grow(kind, level);
                if (site.th.snow)
                    SnowOn(plant);
                return Finished(std::move(plant));
            };
            const auto close = grown(0), near = grown(1);
            kinds.push_back({{{close, Finish::Plant, 0}, {near, Finish::PlantFar, 48 * Metre}}, near});
        }
        to.kinds = kinds;
        for (const Grown& plant : site.plants)
            to.copies.push_back({ToGame(plant.m), plant.tint, ToUnits(plant.p), plant.r * Metre, plant.kind});
        const float near = 85 * Metre, far = 200 * Metre;
        for (Grove& grove : site.groves) {
            to.groups.push_back({ToUnits(grove.centre), grove.radius * Metre, std::size_t(grove.first),
                                 std::size_t(grove.count), near, true});
            const bool everNear = !grove.far.corners.empty(); // some are only ever seen from afar
            if (everNear)
                to.parts.push_back({.mesh = Passing(std::move(grove.far)),
                                    .finish = Finish::Grove,
                                    .from = near,
                                    .to = far});
            to.parts.push_back({.mesh = Passing(std::move(grove.farther)),
                                .finish = Finish::Grove,
                                .from = everNear ? far : near,
                                .still = true});
        }
    }
    void AddCrowd() {
        static const std::vector<Scenery::Kind> kinds = [] {
            std::vector<Scenery::Kind> made;
            for (int variant = 0; variant < 4; ++variant) {
                Scenery::Kind& kind = made.emplace_back();
                for (int level = 0; level < 3; ++level)
                    kind.levels.push_back({Finished(Seats(variant, level)), Finish::Crowd,
                                           (level == 0   ? 0
                                            : level == 1 ? 38
                                                         : 120) *
                                               Metre});
            }
            return made;
        }();
        const int first = int(to.kinds.size());
        to.kinds.insert(to.kinds.end(), kinds.begin(), kinds.end());
        for (const Seating& seats : site.crowd) {
            const Vec3 centre = ToUnits(seats.p);
            to.groups.push_back({centre, 9 * Metre, to.copies.size(), 1});
            to.copies.push_back({ToGame(seats.m), vec4(1), centre, 9 * Metre, first + seats.variant});
        }
    }
    void AddSky() {
        const Daylight light = InGame(site.th.light);
        for (const Lamplet& lamp : site.glows)
            to.glows.push_back({ToUnits(lamp.p), lamp.size * Metre, lamp.colour, lamp.mast});
        Random random(uint64_t(site.th.mood) * 77 + 31);
        for (int i = 0; i < 22; ++i) { // heaps round the horizon
            Scenery::Cloud cloud{};
            cloud.angle = i * 0.2856f + random.Between(-0.08f, 0.08f);
            cloud.width = random.Between(0.10f, 0.30f);
            cloud.height = random.Between(0.09f, 0.40f);
            cloud.high = cloud.width * random.Between(0.34f, 0.48f);
            cloud.layer = float(random.Whole(0, 4));
            cloud.turned = float(random.Whole(0, 2));
            cloud.clear = random.Between(0.75f, 1);
            cloud.cover = site.th.mood == Mood::desert ? 0.75f : 0.95f;
            const float fromSun = cloud.angle - atan2(light.sun.x, light.sun.z);
            if (light.sun.y > 0.4f || cos(fromSun) < cos(cloud.width + 0.08f)) // a low sun stays free
                to.clouds.push_back(cloud);
        }
    }
};
} // namespace

void WearPaint(Scenery& scenery) {
    scenery.paint = Painted(layers, Paint, true);
    scenery.cloudPaint = Painted(4, CloudImage, false);
}

std::shared_ptr<Scenery> BuildScenery(Circuit circuit) {
    static std::mutex one; // what all circuits share is made once
    const std::lock_guard<std::mutex> turn(one);
    auto scenery = std::make_shared<Scenery>();
    auto painted = std::async(std::launch::async, [&] { WearPaint(*scenery); });
    const auto site = std::make_shared<Site>(std::move(circuit));
    BuildAll(*site);
    for (const std::string& complaint : site->c.complaints)
        scenery->complaints.push_back(site->c.name + ": " + complaint);
    Packer packer{*site, *scenery};
    packer.AddBuilt();
    packer.AddGround();
    packer.AddPlants();
    packer.AddCrowd();
    packer.AddSky();
    painted.get();
    for (std::size_t i = 0; i < site->c.spots.size(); i += 8)
        scenery->worth.push_back(ToUnits(site->c.spots[i].p));
    scenery->lamplight = [lamps = site->lamps](Vec3 place) { return lamps.At(ToMetres(place)); };
    return scenery;
}
} // namespace art
