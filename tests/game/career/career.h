// A career with its people, prices and perks from content, and leagues without cars.
#pragma once
#include "engine/scene/loader.h"
#include "engine/scene/texts.h"
#include "game/career/cast_list.h"
#include "game/career/race_data.h"
#include "game/career/tier_context.h"
#include "game/career/types.h"
#include "game/core/data/career.h"
#include "game/core/data/cont.h"
#include "game/core/data/default_tweaks.h"
#include "game/core/data/tweaks.h"
#include "game/tweaks/career.h"
#include "game/tweaks/twk.h"
#include <gtest/gtest.h>

struct Career {
    World world;
    Types types;
    Loader loader{world, types, "content"};

    Career() {
        AddCareerTypes(types);
        world.Use<Texts>().Open("content");
        for (const auto& entry : TWK::Get())
            entry.tweak->Clear();
        Object& top = world.Kept().AddSleeping(Name("Career"));
        top.Add<Tweaks>().makeSingleton = true;
        top.Add<DefaultTweaks>();
        top.Add<CareerData>();
        top.Wake();
        CareerData::id = "Career1";
        loader.Load("career.Economy", top);
        loader.Load("career.Difficulties", top);
        loader.Load("career.Cast", top);
        Object& leagues = top.AddSleeping(Name("Leagues"));
        RaceDataLibrary& library = leagues.Add<RaceDataLibrary>();
        for (int league = 1; league <= 5; ++league)
            library.tiers.push_back(AddLeague(leagues, league));
        leagues.Wake();
        loader.Load("career.Perks", top);
        CareerData::LoadBlank();
    }
    ~Career() {
        for (Callbacks* chain : {&CareerData::saveAllCareerData, &CareerData::postCareerLoad})
            chain->Clear();
        CareerData::loadAllCareerData.Clear();
        TWK::RaceData = {};
        TWK::PlayerTeamData = {};
    }
    static Ref<RaceData> AddLeague(Object& leagues, int league) {
        const std::string name = "F" + std::to_string(league);
        TierContext& tier = leagues.AddChild(Name("Tier" + name)).Add<TierContext>();
        tier.seasonLength = 10;
        tier.rivalProgressionCurve = {{{-100, -0.1f}, {100, 0.1f}}};
        tier.seasonProgressionModifier = {{{0, 1}}};
        Object& object = leagues.AddChild(Name("RaceData" + name));
        RaceData& grid = object.Add<RaceData>();
        for (int i = 0; i < 10; ++i) {
            TeamData& team = object.AddChild(Name(std::to_string(i))).Add<TeamData>();
            team.teamName = "Team" + std::to_string(i);
            team.driverId = i == 9 ? CastList::PlayerId : (5 - league) * 10 + i;
            grid.teamsInRace.push_back(team);
        }
        return grid;
    }
    static TierContext& Tier() { return *CONT::Tier.Get(); }
    static RaceData& Grid() { return *TWK::RaceData; }
    static CastList& Cast() { return *CastList::inst; }
    static void GoToLeague(int league) {
        TWK::League = "F" + std::to_string(league);
        CareerData::RefreshTweaks();
    }
};
