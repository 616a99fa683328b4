// Friends before one screen: up to four of them, alone or among rivals. Who has the fewest points of their
// series starts first. When one of them has finished, the others have half a minute left.
#pragma once
#include "game/race/race_type_base.h"

class WorldEvent_Multiplayer;
class RacingContext;

class RaceType_Multiplayer : public RaceType_Base {
public:
    bool someoneFinished = false;
    float endRacePeriod = 30; // seconds that are left once somebody has finished

    void ConfigTraits(TeamTraits& traits, int gridPos) override;
    void PopulateLapTimes(EventCompleteMessage& message) override; // none: whose would they be?
    void OnFrame() override;
    static void Describe(Type<RaceType_Multiplayer>& type) { type.base<RaceType_Base>(); }

protected:
    Routine AutoRace() override;
    void CheckRules() override;

private:
    struct Helped { // by more power and grip the further he is behind
        Ref<Vehicle> car;
        float torque = 1, grip = 1;
    };
    void TakeSeats();
    void BuildGrid();
    Routine Ready(); // fuel, wear, and the pits
    void RubberBand(const Helped& helped, const Vehicle& leader) const;
    static void ShowEliminationCountdown(bool show);
    static void ShowLeaderWinningMessage(RacingContext& finished);
    static void PostRaceAutoDrive(RacingContext& context);
    Routine EndRace();

    List<Helped> helped;
    List<Ref<RacingContext>> finishers; // in the pit lane a computer drives already before the line
};
