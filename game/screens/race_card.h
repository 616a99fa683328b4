// A card that stands for a race: of the season, where it is raced, next or still to come; of a choice, where it is
// selected or not. Its object has the name of the race or of its circuit.
#pragma once
#include "engine/canvas/text.h"

class TrackData;

std::string CircuitAlone(const TrackData& track); // without its country, where there is little room

class RaceCard : public Component {
public:
    enum class State { Raced, Current, Upcoming, Selected, Unselected };
    State state = State::Upcoming;
    List<Ref<Object>> whenRaced, whenCurrent, whenUpcoming, whenSelected; // there in that state alone
    Ref<Text> title;

    void Show(State now);
    void Select(); // tells the step
    static void Describe(Type<RaceCard>& type);
};
