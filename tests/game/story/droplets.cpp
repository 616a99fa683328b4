// Trees of droplets: who is visited when, and what a career remembers of it.
#include "game/core/data/career.h"
#include "game/core/data/cont.h"
#include "game/core/data/tweaks.h"
#include "game/core/flow/pump.h"
#include "game/events/world_event.h"
#include "game/story/branches.h"
#include "game/story/waterfalls.h"
#include "game/tweaks/career.h"
#include "game/tweaks/story.h"
#include "game/tweaks/twk.h"
#include <gtest/gtest.h>

namespace {
std::string told; // by those that were visited

class Teller : public CooldownDroplet {
public:
    bool fails = false;
    Routine Execute() override {
        told += Owner().GetName().Text();
        co_await NextFrame();
        if (fails)
            throw Fault("a story that does not work");
        if (!cooldowns.empty())
            TriggerCooldown();
    }
    static void Describe(Type<Teller>& type) { type.base<CooldownDroplet>(); }
};

class Ear : public Flow { // hears what runs say at their end
public:
    FlowStep Message(const Packet& pack) override {
        told += "<" + pack.name + ">";
        return Self();
    }
};

class Droplets : public testing::Test {
protected:
    World world;
    Object& scene = world.Scene();

    Droplets() {
        for (const auto& entry : TWK::Get())
            entry.tweak->Clear();
        Object& services = world.Kept().AddSleeping(Name("Services"));
        services.Add<Tweaks>().makeSingleton = true;
        services.Add<CareerData>();
        services.Add<FlowPump>();
        services.Wake();
        FlowPump::Begin(Step<Ear>());
        CareerData::id = "Career1";
        TWK::League = "F5";
        told.clear();
    }
    ~Droplets() override {
        CareerData::saveAllCareerData.Clear();
        CareerData::loadAllCareerData.Clear();
    }

    template <class D = Teller> D& Add(const char* name, std::vector<DropletCooldown> cooldowns = {}) {
        D& droplet = scene.AddChild(Name(name)).template Add<D>();
        droplet.cooldowns.assign(cooldowns.begin(), cooldowns.end());
        return droplet;
    }
    std::string Frames(int count = 8) {
        for (int i = 0; i < count; ++i)
            world.Frame(0.02);
        return std::exchange(told, "");
    }
    std::string Visit(Droplet& root) {
        root.StartRoutine(root.Check());
        return Frames();
    }
    static DropletCooldown Of(Droplet::Cooldown type, float length) { return {"", type, {length, length}}; }
};

TEST_F(Droplets, OneTellsAfterTheOther) {
    Teller &a = Add("a"), &b = Add("b"), &c = Add("c"), &d = Add("d"), &e = Add("e");
    a.passStreams = {b, d};
    a.failStreams = {e};
    b.passStreams = {c};
    EXPECT_EQ(Visit(a), "abcd");
    b.debugForce = CooldownDroplet::ForceMode::Fail;
    EXPECT_EQ(Visit(a), "ad");
    a.debugForce = CooldownDroplet::ForceMode::Fail;
    EXPECT_EQ(Visit(a), "e");
}

// Races are driven between the visits; minutes don't pass in a test.
TEST_F(Droplets, WhatHasBeenToldRests) {
    const struct {
        Droplet::Cooldown type;
        int length;
        const char* told; // at five visits
    } cases[] = {{Droplet::Cooldown::Races, 0, "aaaaa"},
                 {Droplet::Cooldown::Races, 2, "a_a_a"},
                 {Droplet::Cooldown::Checks, 2, "a__a_"},
                 {Droplet::Cooldown::RealTime, 0, "aaaaa"},
                 {Droplet::Cooldown::RealTime, 5, "a____"}};
    for (const auto& one : cases) {
        Teller& droplet = Add("a", {Of(one.type, static_cast<float>(one.length))});
        std::string all;
        for (int visit = 0; visit < 5; ++visit) {
            const std::string now = Visit(droplet);
            all += now.empty() ? "_" : now;
            ++TWK::CareerRaces;
        }
        EXPECT_EQ(all, one.told) << static_cast<int>(one.type) << " " << one.length;
    }
    Teller& later = Add("b", {Of(Droplet::Cooldown::Races, 1)});
    later.activeCooldown = Droplet::NotStarted;
    EXPECT_EQ(Visit(later), "") << "begins to rest with the first visit";
    ++TWK::CareerRaces;
    EXPECT_EQ(Visit(later), "b");
}

TEST_F(Droplets, EachLeagueRemembersItsOwn) {
    Teller& root = Add("root", {Of(Droplet::Cooldown::Races, 9)});
    Teller& next = Add("next", {Of(Droplet::Cooldown::Checks, 3)});
    root.failStreams = {next};
    EXPECT_EQ(Visit(root), "root");
    EXPECT_EQ(Visit(root), "next");
    root.SaveCareer();
    TWK::League = "F4";
    root.LoadCareer();
    EXPECT_EQ(root.activeCooldown, 0);
    EXPECT_EQ(next.activeCooldown, 0);
    TWK::League = "F5";
    Droplet::TriggerCooldown("next", Droplet::Cooldown::Checks, 7); // from the garage, say
    EXPECT_EQ(next.activeCooldown, 0) << "the one in the scene hears of it with the next load";
    root.LoadCareer();
    EXPECT_EQ(root.activeCooldown, 10);
    EXPECT_EQ(next.activeCooldown, 7);
    Droplet::TriggerCooldownMidWaterfall(world, "next", Droplet::Cooldown::Races, 1);
    EXPECT_EQ(next.activeCooldown, 2);
}

TEST_F(Droplets, OneOfSeveral) {
    MultiDroplet& root = scene.AddSleeping(Name("multi")).Add<MultiDroplet>();
    root.passStreams = {Add("a"), Add("b"), Add("c")};
    root.orderType = MultiDroplet::OrderType::Shuffle;
    root.Owner().Wake();
    const auto visits = [&](int count) {
        std::string all;
        for (; count > 0; --count)
            all += Visit(root);
        return all;
    };
    for (int rounds = 0; rounds < 3; ++rounds) {
        std::string all = visits(3);
        std::ranges::sort(all);
        EXPECT_EQ(all, "abc");
    }
    Visit(root);
    root.SaveCareer();
    const std::string rest = visits(2);
    root.LoadCareer();
    EXPECT_EQ(visits(2), rest) << "a career goes on where it was";
    root.orderType = MultiDroplet::OrderType::Sequence;
    root.InitialiseOrder();
    EXPECT_EQ(visits(3), "abc");
}

TEST_F(Droplets, ABranchThatIsPassedOverBecomesLikelier) {
    ActivePassiveBranchDroplet& root = scene.AddChild(Name("root")).Add<ActivePassiveBranchDroplet>();
    root.validRaceTypes = {"NormalRace"};
    root.passStreams = {Add("active")};
    root.failStreams = {Add("passive")};
    root.rollRange = 1; // always 0
    root.threshold = 3;
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(Visit(root), "passive") << "no race has been chosen";
    WorldEvent& event = scene.AddChild(Name("Event")).Add<WorldEvent>();
    event.raceType = "NormalRace";
    CONT::WorldEvent = Ref<WorldEvent>(event);
    EXPECT_EQ(Visit(root), "active");
    EXPECT_EQ(root.activeCooldown, 1);
    EXPECT_EQ(Visit(root), "passive");
    CONT::WorldEvent = Ref<WorldEvent>();
}

TEST_F(Droplets, ARunSaysThatItIsOverUnlessItFails) {
    Teller& story = Add("story");
    RaceEventsWaterfall& run = scene.AddChild(Name("Run")).Add<RaceEventsWaterfall>();
    run.waterfall = story;
    const auto go = [&] {
        TWK::PhoneCallFallout = "[STAFF_LEAVE_FALLOUT]";
        FailsafeCoroutine::Start(
            run, run.CheckWaterfall(), [](bool well) { told += well ? "" : "failed"; }, true);
        return Frames();
    };
    EXPECT_EQ(go(), "story<WaterfallDone>");
    EXPECT_EQ(TWK::PhoneCallFallout, "");
    story.fails = true;
    EXPECT_EQ(go(), "storyfailed") << "whoever began it goes on";
    EXPECT_EQ(TWK::PhoneCallFallout, "[STAFF_LEAVE_FALLOUT]");

    PitWallNewsDroplet& news = scene.AddChild(Name("News")).Add<PitWallNewsDroplet>();
    story.fails = false;
    news.passStreams = {story, Add("never")};
    EXPECT_EQ(Visit(news), "story<PitWallNewsDone>");
}
} // namespace
