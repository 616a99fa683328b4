// The kinds of event: the rounds of a season, the challenges beside them, and what is only for driving.
// Each brings its own rules; what an author writes into an event goes before them.
#pragma once
#include "game/events/library.h"

class RacingDriver;

// A ladder of goals: who reaches one has reached those below it, too.
struct EventKind {
    const char *title, *eventTitle, *shortTitle;
    std::vector<std::string_view> goals; // the best first
    std::size_t paid;                    // how many of them, from the best down, pay
    int WorldEventsLibrary::*maxTrophies;
};

class RankedEvent : public WorldEvent {
public:
    std::span<const std::string_view> Goals() const override { return Kind().goals; }
    std::string EventTitle() const override { return Kind().eventTitle; }
    std::string RaceTypeShort() const override { return Kind().shortTitle; }
    int MaxTrophies() const override;
    bool CompleteGoal(std::string_view goalId) override;
    int GetPendingRewardsUpTo(std::string_view goalId) const override;
    Value Contextualise(std::string_view key) override;
    static void Describe(Type<RankedEvent>& type);

protected:
    virtual const EventKind& Kind() const = 0;
};

// A round of the season: ten cars, points for all, and prize money every time.
class WorldEvent_GP : public RankedEvent {
public:
    WorldEvent_GP();
    Value Contextualise(std::string_view key) override;
    int PendingBux(std::string_view goalId) const override;
    void RaceCompleted() override;
    std::string PlayableState() const override;
    bool RacedThisSeason() const;
    static void Describe(Type<WorldEvent_GP>& type);

protected:
    const EventKind& Kind() const override;
};

// Against the clock, from checkpoint to checkpoint.
class WorldEvent_Checkpoint : public RankedEvent {
public:
    float aiCars = 0;                                              // strength of those in the way
    float overrideStartingTime = 20, overrideStartingTimePro = 20; // seconds

    WorldEvent_Checkpoint();
    bool CompleteGoal(std::string_view goalId) override;
    static void Describe(Type<WorldEvent_Checkpoint>& type);

protected:
    const EventKind& Kind() const override;
};

// The last one is out, again and again.
class WorldEvent_Elimination : public RankedEvent {
public:
    int firstTeam = 0; // of five in a row that race
    float spreadoutBoost = 1;
    float killOffTime = 20; // seconds

    WorldEvent_Elimination();
    static void Describe(Type<WorldEvent_Elimination>& type);

protected:
    const EventKind& Kind() const override;
};

// A duel with one rival.
class WorldEvent_HeadToHead : public RankedEvent {
public:
    int rivalIndex = 0; // in the grid of the league
    float fuelAmount = 60;

    WorldEvent_HeadToHead();
    Ref<RacingDriver> Rival() const;
    static void Describe(Type<WorldEvent_HeadToHead>& type);

protected:
    const EventKind& Kind() const override;
};

// A short race on the mirrored circuit.
class WorldEvent_Mirror : public RankedEvent {
public:
    int firstTeam = 0;

    WorldEvent_Mirror();
    static void Describe(Type<WorldEvent_Mirror>& type);

protected:
    const EventKind& Kind() const override;
};

// One lap, alone.
class WorldEvent_TimeTrial : public RankedEvent {
public:
    float overrideFastTime = 0, overrideSlowTime = 0, overrideFastTimePro = 0,
          overrideSlowTimePro = 0; // seconds; 0: by what a good lap of the track is

    WorldEvent_TimeTrial();
    float OverrideFastTime() const;
    float OverrideSlowTime() const;
    static void Describe(Type<WorldEvent_TimeTrial>& type);

protected:
    const EventKind& Kind() const override;
};

// As many laps as one likes.
class WorldEvent_TestDrive : public WorldEvent {
public:
    WorldEvent_TestDrive();
    static void Describe(Type<WorldEvent_TestDrive>& type);
};

class WorldEvent_Tutorial : public WorldEvent {
public:
    WorldEvent_Tutorial();
    static void Describe(Type<WorldEvent_Tutorial>& type);
};
