// The rounds of the season as cards, in their order. The next one can be practised.
#pragma once
#include "game/screens/race_card.h"

class WorldEvent;

class RaceScheduleVisualiser : public Component {
public:
    Ref<Object> card; // is copied for each round, below this object

    // Makes driving alone on the track of the next round the event that is raced; false: there is none.
    static bool ChoosePractice();

    void OnEnabled() override;
    static void Describe(Type<RaceScheduleVisualiser>& type);

private:
    void Add(const WorldEvent& race, RaceCard::State state);
};
