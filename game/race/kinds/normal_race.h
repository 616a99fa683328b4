// The grand prix: ten cars, the player last on the grid. The first five places count.
#pragma once
#include "game/race/race_type_base.h"

class RaceType_NormalRace : public RaceType_Base {
public:
    int playerFinishPos = 0;

    // While the player is in a room online, he races those who are there with him, in equal cars: game/online
    // says how.
    struct Online {
        std::function<Routine(Ref<RaceType_NormalRace> race)> waitForPlayers; // and seats them
        std::function<int(int place)> judge;                                  // by what the room knows
        std::function<void(int place)> finish;                                // leaves the room
    };
    static inline std::unique_ptr<Online> hackOnlineMP;

    void ForceEventEnd(const std::string& goal, int rank) override;
    void QuitRace() override;
    void ConfigTraits(TeamTraits& traits, int gridPos) override;
    static void Describe(Type<RaceType_NormalRace>& type) { type.base<RaceType_Base>(); }

protected:
    Routine AutoRace() override;
    void CheckRules() override;

private:
    static void TakeEqualCar(RacingContext& player);
    void ShuffleGrid();
    void EventWon();
    void EventLost();
    Routine FinishOnline();
    void WriteResult();
    void CountVictory();
    void CheckTyreUse() const;
    void CheckBrokenParts() const;
};
