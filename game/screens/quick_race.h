// What a quick race is like: on which of a league's circuits, how far, in which weather, and how good the
// rivals are. All of it is remembered.
#pragma once
#include "game/screens/race_card.h"

class WorldEvent;

class QuickRaceConfig : public Component {
public:
    Ref<Object> cards, cardTemplate; // where they go; a card
    Ref<Text> tier, difficulty, weather, laps;

    void Rebuild(); // the circuits of the league
    void Refresh();
    Ref<WorldEvent> Chosen() const; // the league's grand prix on the chosen circuit; none when it has none

    // ---- for buttons ----
    void NextTier() { StepTier(1); }
    void PrevTier() { StepTier(-1); }
    void NextDiff();
    void PrevDiff();
    void NextWeather();
    void PrevWeather();
    void NextLaps();
    void PrevLaps();

    static void Describe(Type<QuickRaceConfig>& type);

private:
    void StepTier(int by);
};
