// A league to look at: its table and past races, a driver beside the player, and the ladder of all leagues.
#pragma once
#include "game/flow/screen_step.h"

class Screen_ResultsView;

class F_ViewLeague : public F_Screen {
public:
    explicit F_ViewLeague(FlowStep returnTo);
    // "ShowDriverDetails", "GoToMenu_Screen_League_Ladder", "NextFixture", "PrevFixture"
    FlowStep Message(const Packet& pack) override;

private:
    void Turn(int by);
    List<std::string> fixtures; // keys of the league's grands prix
    int fixture = 0;            // whose result is shown
    Ref<Screen_ResultsView> results;
};

class F_ShowDriverDetails : public F_Screen {
public:
    explicit F_ShowDriverDetails(FlowStep returnTo); // of whoever is in the box "Rival"
    FlowStep Pump() override;
    FlowStep Message(const Packet& pack) override; // "GoToMenu_Dialog_Team_Compare"
};

class F_CompareTeams : public F_Screen {
public:
    explicit F_CompareTeams(FlowStep returnTo);
    FlowStep Pump() override;
};

class F_ViewLeagueLadder : public F_Screen {
public:
    explicit F_ViewLeagueLadder(FlowStep returnTo);
};
