// The pit stop of a local player. The computer drives him along the pit lane to his box and out again; while
// he stands there, he refuels and chooses what the crew does. Before a race the car stands in the same box,
// for the choice of strategy, fuel and tyres.
//
// strategy.cpp has the start from the pits, tyre_fitting.cpp what the crew does with tyres.
#pragma once
#include "game/presentation/sound/handle.h"
#include "game/race/pits/repair_choice.h"
#include <array>

class Vehicle;

class PitMinigame : public Component {
public:
    Ref<RacingContext> racingContext;
    Ref<Object> mainCanvas, strategyCanvas; // the stop; the strategy before the race
    Ref<Object> autoPitMessage;             // the crew needs no orders
    Ref<Text> moreLessFuelIcons, fuelText, stopwatch;
    Ref<Image> fuelGauge;
    List<Ref<Object>> forecasts;                 // at the start, later, at last
    float preRaceFuelRate = 10, refuelRate = 10; // units a second
    float extraDelay = 0;                        // seconds before the crew begins

    bool carStopped = false;
    bool pendingHints = true; // the wheel of repairs waits while something is explained
    bool randomTyres = false; // a rival's prank: nobody knows which tyres come
    bool autofuelling = false, autotyring = false, autodriveWarn = false;
    bool itemsNeedRepair = false;
    float fuelByMouse = 0; // -1 to 1
    std::string stratChosen;
    Compound autoTyres = Compound::Soft; // that a crew without orders fits next
    std::array<Compound, 4> randomTyresFitted{};

    // What a lesson does not allow yet.
    static inline bool blockExit = false, blockFuel = false, blockParts = false;
    static inline float repairMistakeChance = 0; // 0 to 1

    // ---- during a race ----
    void PlayMinigame();
    bool TryLeavePit();
    void Leave() { TryLeavePit(); } // with a pointer
    void FuelByMouse(float amount) { fuelByMouse = amount; }
    bool Stopping() const { return stop.Alive(); } // from the line to the way out
    static Routine DriveOut(Ref<RacingContext> player);

    // ---- before a race ----
    void PreRaceSetup(bool showStrategyPanel);
    void ChooseStrat(const std::string& strat); // "1S": stops and first tyres; or "Custom"
    void CommentOnStrat(const std::string& strat);

    // ---- tyres ----
    static bool AreTyresWarm();
    void FitSpecificTyres(Compound compound);
    void FitRandomTyres(Compound wanted); // each wheel gets any; those that are right already stay

    void OnCreated() override;
    static void Describe(Type<PitMinigame>& type);
    // Three tiles, each with sun, cloud or rain by its chance of rain.
    static void ShowForecast(Object& start, Object& mid, Object& late);

private:
    Vehicle& Car() const;
    Routine InRaceStop();
    Routine EnterBox();
    Routine Stand();
    Routine ExplainOnce();
    Routine ShowHint(Ref<Object> hint, int* tweak);
    void ServeFuel(float seconds);
    void Fill(float amount, float least);
    void PumpSound(bool on);
    void ShowTime(float seconds);
    void TellFuelKeys(const char* what); // the end of its text key
    void ShowFuel();
    void SetLight();
    void TellOthers(const char* message);
    void WarnOfFuel(); // when it will not last to the flag
    void HandBack();
    bool LeavesNow();                                    // he says so, or there is nobody to say it
    static bool RaceIsOver(const RacingContext& player); // for everybody, or for him

    Routine BeforeRace(bool showStrategyPanel);
    Routine SetUpByHand();
    std::string ConfigureStrategyPanel(); // answers what is on offer
    void HighlightLastChosenStrat(const std::string& strats);

    RoutineRef stop;
    float alone = 0; // seconds without anybody at the pad
    Ref<NoiseHandle> fuelFillNoise;
    bool pumping = false;
};
