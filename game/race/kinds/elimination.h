// Six cars and a clock. Each time it has run out, the last car that still runs drops out.
#pragma once
#include "game/car/rewind/snapshot.h"
#include "game/race/race_type_base.h"

class EliminationTimer;
class Text;
struct Ending;

class RaceType_Elimination : public RaceType_Base, public ISnapshot {
public:
    static inline Ref<RaceType_Elimination> inst;

    float killOffTime = 20, redTimerLimitSec = 3; // seconds
    float firstRound = 1;                         // times as long until the first one is out
    int killCount = 0;                            // rivals that are out
    bool infoMsgUp = false;                       // somebody's end is being told

    void HideLastCar(); // the clock calls it
    void EventWon();
    void EventLost(int place);
    void PopulateLapTimes(EventCompleteMessage& message) override;
    void ConfigTraits(TeamTraits& traits, int gridPos) override;

    bool Include() override { return Owner().Active(); }
    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    void OnCreated() override;
    static void Describe(Type<RaceType_Elimination>& type);

protected:
    Routine AutoRace() override;
    void CheckRules() override;

private:
    static bool Running(const Vehicle& car);
    static int CountRunning();
    static Ref<Vehicle> LastRunning();
    Routine CrossStartLine();
    Routine ShowKilledMsg(int place, std::string driver);
    void SettleOrder(int place); // of the player
    void End(const Ending& ending, float margin, int placeOrTick);

    Ref<EliminationTimer> timer;
    Ref<Object> msgGeneral;
    Ref<Text> msgGeneralText, msgLastText;
};
