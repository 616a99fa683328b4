// After a race, still at the track: results, the season's table, podium, what the race brings, an interview.
// A place that lacks one of these is no reason to wait there.
#pragma once
#include "game/flow/race_screen.h"
#include "game/race/podium.h"

class F_ResultsInRaceScene : public F_RaceScreen {
public:
    F_ResultsInRaceScene();

protected:
    FlowStep Next() override;
};

class F_SeasonLeaderboardInRaceScene : public F_RaceScreen {
public:
    F_SeasonLeaderboardInRaceScene();

protected:
    FlowStep Next() override;
};

class F_PodiumSequence : public Flow {
public:
    enum class PodiumStyle { Default, Rival }; // Rival: for two
    explicit F_PodiumSequence(PodiumStyle style);
    FlowStep Pump() override;
    FlowStep Message(const Packet& pack) override; // "PodiumContinue"

private:
    FlowStep GoOn();
    FlowStep Next();
    Ref<PodiumSequence> activeSequence;
    bool briefly;         // for who is not on it: a glance that needs no press
    double seenSince = 0; // real seconds; 0: not yet
};

// Ends a championship among friends.
class F_ChampionshipPodium : public F_RaceScreen {
public:
    F_ChampionshipPodium();

protected:
    FlowStep Next() override;
};

// ---- after the money ----

class F_OfferPerkDilemma : public F_RaceScreen {
public:
    F_OfferPerkDilemma();

protected:
    FlowStep Next() override;
};

class F_SeasonEndPodium : public F_RaceScreen {
public:
    F_SeasonEndPodium();

protected:
    FlowStep Next() override;
};

class F_DoInterview : public Flow {
public:
    F_DoInterview();
    FlowStep Message(const Packet& pack) override; // "InterviewOver"
};

FlowStep SeasonEndOrInterview(); // what follows the money, by how far the season is
