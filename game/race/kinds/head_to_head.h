// A duel with one rival.
#pragma once
#include "game/race/race_type_base.h"

struct Ending;

class RaceType_HeadToHead : public RaceType_Base {
public:
    Ref<Vehicle> rival;
    std::string customDifficulty = "[MEDIUM]";
    bool rivalFinishedCache = false; // and the player was told

    static void Describe(Type<RaceType_HeadToHead>& type);

protected:
    Routine AutoRace() override;
    void CheckRules() override;

private:
    void SetupRivals_OnlyOne();
    void Decide(); // who was first
    void EventWon();
    void EventLost();
    void End(const Ending& ending, float margin);
};
