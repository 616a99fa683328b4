// Where the player stands in the championship, and what the paddock makes of it.
#pragma once
#include "game/story/droplet.h"

class TeamData;

// Before some races of a season, on the pit wall.
class SeasonProgressDroplet : public CooldownDroplet {
public:
    std::string body;
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<SeasonProgressDroplet>& type) { type.base<CooldownDroplet>(); }
};

// The lead was won, or lost, in the race that was.
class GainLoseLeadDroplet : public CooldownDroplet {
public:
    float percentage = 100;
    std::string body;
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<GainLoseLeadDroplet>& type);
};

// Keeps a championship exciting: when a strong player does not get away as he should, bad luck comes over the
// rival who holds on to him. Never says a word, so its tree always goes on with the fail streams.
class ChampMonitorDroplet : public CooldownDroplet {
public:
    bool CooledDown() override;
    static void Describe(Type<ChampMonitorDroplet>& type) { type.base<CooldownDroplet>(); }
};
