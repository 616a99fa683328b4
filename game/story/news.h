// What is going on in the world of racing: headlines, and a small panel of news. Droplets write both as
// tweaks (HeadlineNewsTitle, NewsTitleString ...); screens show them.
#pragma once
#include "game/core/data/context.h"
#include "game/story/droplet.h"

// The commentator with the face that goes with the news, in the box "NewsReader".
class NewsReader : public BaseContext {
public:
    std::string UID() const override { return "NewsReader"; }
    Value Contextualise(std::string_view key) override;
    static void Enter() { Context::Box("NewsReader", std::make_shared<NewsReader>()); }
};

// Money from nowhere, or gone.
class BuxNewsDroplet : public CooldownDroplet {
public:
    int percentage = 0;      // that there is such news
    int chanceOfAward = 100; // percent: that it is good news
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<BuxNewsDroplet>& type);
};

// Stories about rivals that change nothing. Who has just leased technology reads about that instead.
class RacingNewsDroplet : public CooldownDroplet {
public:
    float percentage = 100;
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<RacingNewsDroplet>& type);
};

// How the player's people get on with each other.
class StaffNewsDroplet : public CooldownDroplet {
public:
    float percentage = 100;
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<StaffNewsDroplet>& type);
};

// What the race itself had to tell. Its text may say in how many of a hundred cases it is worth a headline.
class RaceEventNewsDroplet : public CooldownDroplet {
public:
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<RaceEventNewsDroplet>& type) { type.base<CooldownDroplet>(); }
};

// ---- the panel ----

class OtherTierNewsDroplet : public CooldownDroplet { // from another league
public:
    bool CooledDown() override;
    static void Describe(Type<OtherTierNewsDroplet>& type) { type.base<CooldownDroplet>(); }
};

class SponsorReactionNewsDroplet : public CooldownDroplet { // to the last result
public:
    bool CooledDown() override;
    static void Describe(Type<SponsorReactionNewsDroplet>& type) { type.base<CooldownDroplet>(); }
};

class FreakWeatherDroplet : public CooldownDroplet { // that nobody had expected
public:
    bool CooledDown() override;
    static void Describe(Type<FreakWeatherDroplet>& type) { type.base<CooldownDroplet>(); }
};
