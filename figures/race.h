// A race scene as the game loads it, without a picture.
#pragma once
#include "app/options.h"
#include "app/types.h"
#include "art/world.h"
#include "engine/input/input.h"
#include "engine/scene/audience.h"
#include "engine/scene/loader.h"
#include "engine/scene/search.h"
#include "engine/scene/texts.h"
#include "engine/stage/stage.h"
#include "game/car/vehicle.h"
#include "game/career/race_data.h"
#include "game/events/world_event.h"
#include "game/race/kinds/demonstration.h"
#include "game/tweaks/career.h"
#include <cstring>

struct Race {
    World world;
    Types types;
    Loader loader{world, types, FindContent()};
    Object* scene = nullptr;

    // Ten cars and nobody plays, or the player's car alone.
    explicit Race(const std::string& name, int laps = 50, bool alone = false) {
        AddTypes(types);
        world.Use<Audience>().there = false;
        world.Use<Stage>().art =
            MakeWorldArt([&](const std::string& text) { return world.Use<Texts>().Read(text); }, false);
        world.Use<Input>().Use(loader.Template("input.Controls"));
        scene = &loader.Load("scenes." + name, world.Scene());
        if (const Ref<Object> sights = scene->Child("Sights"))
            sights->Switch(false); // nobody looks
        WorldEvent::Current()->laps = laps;
        WorldEvent::Current()->raceType = "Demonstration";
        Rules().alone = alone;
    }
    // The cars of a league, 1 the top one, instead of those that the scene brings.
    void SetLeague(int tier) {
        const std::string set = tier == 1 ? "" : "F" + std::to_string(tier);
        RaceData& grid = *TWK::RaceData; // that of the scene, until the career has loaded
        const Ref<Object> career = Find(world, "RaceDataF" + std::to_string(tier));
        for (std::size_t i = 0; i < grid.teamsInRace.size(); ++i) {
            grid.teamsInRace[i]->carTemplate = loader.Template("cars.Racer" + set);
            grid.teamsInRace[i]->carConfig =
                career ? career->Get<RaceData>()->teamsInRace[i]->carConfig : Ref<Object>();
        }
        grid.dryAITyres = loader.Template("cars.tyres.Dry" + set);
        grid.dryHighFuelAITyres = loader.Template("cars.tyres.DryLong" + set);
        grid.wetAITyres = loader.Template("cars.tyres.Wet" + set);
        WorldEvent::Current()->tier = tier;
        TWK::League = "F" + std::to_string(tier); // whose grid it is
    }
    void Run(double seconds) {
        for (int i = 0; i < static_cast<int>(seconds / Clock::Step); ++i)
            world.Frame(Clock::Step);
    }
    RaceType_Demonstration& Rules() const { return *scene->GetAll<RaceType_Demonstration>(Among::All)[0]; }
    List<Ref<Vehicle>> Cars() const { return Rules().Cars(); }
    std::uint32_t Hash() const {
        std::uint32_t hash = 0;
        for (const Ref<Vehicle>& car : Cars())
            for (int axis = 0; axis < 3; ++axis) {
                std::uint32_t bits;
                std::memcpy(&bits, &car->rigid->GetPose().position[axis], sizeof bits);
                hash = (hash ^ bits) * 16777619;
            }
        return hash;
    }
};
