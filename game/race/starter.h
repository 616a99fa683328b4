// Fills the grid of a track scene and lets the race begin.
#pragma once
#include "engine/routine/routine.h"
#include "game/career/race_data.h"
#include "game/race/lay_track.h"

class RacingContext;
class RacingContextManager;
class Vehicle;

class RaceStarter : public Component {
public:
    Ref<RaceData> grid;
    Ref<RacingContextManager> players;
    Ref<Object> playerCar;      // a template
    int playerSlot = 9;         // on the grid, from 0; -1: only rivals
    bool demonstration = false; // the computer drives the player's car too
    float countdown = 3;        // seconds
    std::string difficulty = "[MEDIUM]";
    std::shared_ptr<const TrackPlan> plan; // set by who builds the scene, when there is no landscape

    Vehicle& Spawn(Object& car, const TrackPlan::Place& place, int slot, TeamData& team);
    void OnCreated() override;
    void OnStarted() override;
    static void Describe(Type<RaceStarter>& type);

private:
    Routine Begin();
    Routine ComeHome(List<Ref<RacingContext>> racing);
    void FillGrid();
    void AdviseSpeeds();
    void PlanStint(Vehicle& car);
};
