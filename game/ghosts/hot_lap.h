// One flying lap, alone, in the car of any team. Ghosts drive along: the player's best lap, that of his best
// friend, and the fastest driver of the league. The player's own drive is noted and becomes his next ghost
// when it was his best.
#pragma once
#include "game/ghosts/hot_lap_event.h"
#include "game/ghosts/telemetry.h"
#include "game/race/kinds/against_clock.h"
#include "game/tweaks/settings.h"

class Animator;
class CarControl;
class Material;
class Shape;

class RaceType_HotLap : public RaceType_AgainstClock {
public:
    static inline Ref<RaceType_HotLap> inst;

    enum Kind : std::size_t { Best, Friend, Own };
    struct GhostCar {
        Colour colour;    // at its clearest
        Ref<Vehicle> car; // none: there is no such lap
        static void Describe(Type<GhostCar>& type) { type.field("colour", &GhostCar::colour); }

    private:
        friend RaceType_HotLap;
        std::shared_ptr<Material> material; // of all that one sees of it
        List<Ref<Shape>> shapes;
        bool shown = true;
    };
    List<GhostCar> ghosts;
    Colour slowSectorColour, pbSectorColour,
        fastSectorColour; // a third slower than the player's best; faster; the fastest

    int GetPricePos() const; // 1 as long as the lap can be the fastest of all, 2 the player's best, 3 neither
    void Restart();
    bool CanBeginAnew() const override { return true; }
    void BeginAnew() override;
    void Replay(); // shows the lap that was driven from on board, again and again, until a press

    void ConfigTraits(TeamTraits& traits, int gridPos) override;
    void OnCreated() override;
    void OnStep() override;
    static void Describe(Type<RaceType_HotLap>& type);

protected:
    Routine AutoRace() override;
    void CheckRules() override;

private:
    Routine TimeThirds();
    float LapTime() const; // seconds since the line
    void ShowTime(float lap);
    void ShowThird(std::size_t third, float time);
    void JudgeThird(std::size_t third);
    void ShowGoal();
    Routine FinishHotLap();
    Routine WatchReplay();
    void PlayWipe(const char* state);

    void SpawnGhosts();
    void SpawnGhost(GhostCar& ghost, const LB_Entry& entry, const GhostRecord* drive);
    Routine RollAlong(Ref<CarControl> rival);
    void ShowGhosts();
    void Fade(GhostCar& ghost, bool visible);
    void CheckForGhostCycle();

    std::unique_ptr<Telemetry> telemetry; // only when TWK::Telemetry is 1
    Ref<WorldEvent_HotLap> event;         // none: nobody keeps the times
    Ref<Vehicle> player;
    std::shared_ptr<GhostRecord> record;
    Ref<Object> replayPanel;
    Ref<Animator> replayWipe; // over the way from the end of the lap to its beginning
    Kind fastest = Best;

    struct Try {
        bool recording = false, replaying = false, playedWipe = false;
        float recordUntil = 2;         // seconds behind the flag
        std::array<float, 3> thirds{}; // seconds
        std::size_t third = 0;         // that is driven; 3 behind the flag
        float thirdBegan = 0;          // seconds since the line
    } now;
    std::array<Ref<Text>, 3> thirdTexts;
    Ref<Text> goal, ghostMessage;
    Ref<Object> times;
    double showGhostMessageUntil = 0; // 0: nothing is shown
};
