// Screens that the header bar of every menu opens, from wherever the player is. They lead back to there.
#pragma once
#include "game/flow/screen_step.h"

class F_Settings : public F_Screen {
public:
    explicit F_Settings(FlowStep returnTo);
    FlowStep Message(const Packet& pack) override;
};

// Something to read: terms, credits.
class F_Settings_Info : public F_Screen {
public:
    // Its coming and going are told to the relays `triggerPrefix` + "In" and "Out", when it has one.
    F_Settings_Info(FlowStep returnTo, std::string_view screen, std::string triggerPrefix = {});
    FlowStep Message(const Packet& pack) override;

private:
    std::string triggerPrefix;
};

class F_PlayerDetails : public F_Screen {
public:
    explicit F_PlayerDetails(FlowStep returnTo);
    FlowStep Message(const Packet& pack) override;
};

class F_TrophyTotalsScreen : public F_Screen {
public:
    explicit F_TrophyTotalsScreen(FlowStep returnTo);
    FlowStep Message(const Packet& pack) override;
};

class F_ViewSeasonLeaderboard : public F_Screen {
public:
    explicit F_ViewSeasonLeaderboard(FlowStep returnTo);
    FlowStep Message(const Packet& pack) override; // "Practice": to the track of the next round
};
