// A race against a clock that runs down: gates on the way bring more time.
#pragma once
#include "game/car/rewind/snapshot.h"
#include "game/race/race_type_base.h"

class Checkpoint;
class CheckpointTimer;
class Text;
struct Ending;

class RaceType_Checkpoint : public RaceType_Base, public ISnapshot {
public:
    static inline Ref<RaceType_Checkpoint> inst;
    static inline int activeCheckpoint = -1;                            // the gate that is shown
    static inline int completedCheckpoints = -1, totalCheckpoints = -1; // gates passed, and to pass
    static inline List<Ref<Checkpoint>> checkpoints;

    int gates = 8;                                 // a lap
    int firstCheckpoint = 0;                       // of the first lap
    float startingTime = 20, redTimerLimitSec = 3; // seconds
    List<float> slack{1}; // a good driver's time to the next gate, times this; by lap, the last one repeats
    int missedCheckpoint = -1;

    static void StartNextCheckpoint();
    static int NextCP(int index);
    static Ref<Checkpoint> GetActiveCheckpoint();
    void EventWon();
    void EventLost();
    void ConfigTraits(TeamTraits& traits, int gridPos) override;

    bool Include() override { return Owner().Active(); }
    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    void OnCreated() override;
    static void Describe(Type<RaceType_Checkpoint>& type);

protected:
    Routine AutoRace() override;
    void CheckRules() override;

private:
    void PrepareCheckpoints();
    void SpreadTraffic(const Vehicle& own);
    Routine Begin();
    void NoticeMissedGate();
    void HideAll();
    void RefreshCheckpointsText();
    void ShowGate(int index);
    void End(const Ending& ending, float margin);

    Ref<CheckpointTimer> checkpointTimer;
    Ref<Object> msgCheckpoint, counter;
    Ref<Text> checkpointsCompleted, checkpointsTotal;
};
