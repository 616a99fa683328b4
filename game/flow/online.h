// Races online: the screen in which players meet, their race, and the way back.
#pragma once
#include "game/flow/race.h"

class F_LauncherSegue : public F_Segue {
public:
    static constexpr const char* Place = "Launcher";
    FlowStep Message(const Packet& pack) override; // "RaceOnline" with the track
    FlowStep MoveOn() override;

private:
    std::string next; // track; empty: the screen
};

class F_Launcher : public Flow {
public:
    F_Launcher();
    FlowStep Message(const Packet& pack) override; // "MenuPop"; "RaceOnline" with the track
};

class F_BeginOnlineRace : public F_BeginRaceSegue {
public:
    F_BeginOnlineRace();
    FlowStep Message(const Packet& pack) override; // "LeftRoom": the race will be over before it begins
    FlowStep MoveOn() override;

private:
    bool left = false;
};

class F_OnlineRacing : public F_Racing {
public:
    // "QuitRace", "EndRaceOnline", "LeftRoom"; "RaceOnline" with the next track
    FlowStep Message(const Packet& pack) override;
};
