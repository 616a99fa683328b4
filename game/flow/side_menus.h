// What can be played beside a career: races among friends at one machine, and hot laps. With the ways back
// from their races.
#pragma once
#include "game/flow/quick_race.h"
#include "game/flow/screen_step.h"
#include "game/flow/segue.h"

// ---- among friends ----

// Who takes part.
class F_MultiplayerScreen : public F_Screen {
public:
    explicit F_MultiplayerScreen(FlowStep returnTo);
    FlowStep Message(const Packet& pack) override;
    FlowStep Resume(const Packet& pack) override;

protected:
    FlowStep Leave() override;
};

class F_MultiplayerOptionsScreen : public F_Screen {
public:
    explicit F_MultiplayerOptionsScreen(FlowStep returnTo);
    FlowStep Message(const Packet& pack) override; // "Continue": to the race
    FlowStep Resume(const Packet&) override { return Self(); }

protected:
    FlowStep Leave() override;
};

class F_MultiplayerLeaderboards : public F_Screen {
public:
    explicit F_MultiplayerLeaderboards(FlowStep returnTo);
};

class F_MultiplayerChampLeaderboards : public F_Screen {
public:
    explicit F_MultiplayerChampLeaderboards(FlowStep returnTo);
};

class F_MultiplayerEnd_Segue : public F_Segue {
public:
    explicit F_MultiplayerEnd_Segue(bool raceCompleted);
    FlowStep MoveOn() override;

private:
    bool advanceChampionship;
};

// ---- hot laps ----

class F_HotLapSignIn : public F_Screen {
public:
    explicit F_HotLapSignIn(FlowStep returnTo);
    FlowStep Message(const Packet& pack) override;
    FlowStep Resume(const Packet&) override { return Self(); }

protected:
    FlowStep Leave() override;
};

class F_HotLap_Globe : public F_Screen {
public:
    explicit F_HotLap_Globe(FlowStep returnTo);
    FlowStep Message(const Packet& pack) override; // "Continue": to the track
    FlowStep Resume(const Packet&) override { return Self(); }

protected:
    FlowStep Leave() override;
};

class F_HotLap_Leaderboard : public F_Screen {
public:
    explicit F_HotLap_Leaderboard(FlowStep returnTo);

protected:
    FlowStep Leave() override;
};

class F_HotLapEndSegue : public F_Segue {
public:
    static inline bool toSeason = false; // who has practised for a round goes back to the season
    F_HotLapEndSegue();
    FlowStep MoveOn() override;
};
