#include "game/screens/race_card.h"
#include "game/core/flow/pump.h"
#include "game/core/text/loc.h"
#include "game/events/track_data.h"

std::string CircuitAlone(const TrackData& track) {
    const std::string whole = MyExtensions::Loc(track.nameString);
    return whole.substr(0, whole.find(','));
}

void RaceCard::Describe(Type<RaceCard>& type) {
    type.field("whenRaced", &RaceCard::whenRaced).field("whenCurrent", &RaceCard::whenCurrent);
    type.field("whenUpcoming", &RaceCard::whenUpcoming).field("whenSelected", &RaceCard::whenSelected);
    type.field("title", &RaceCard::title);
    type.operation("Select", &RaceCard::Select);
}

void RaceCard::Show(State now) {
    state = now;
    for (const auto& [list, which] : {std::pair(&whenRaced, State::Raced),
                                      {&whenCurrent, State::Current},
                                      {&whenUpcoming, State::Upcoming},
                                      {&whenSelected, State::Selected}})
        for (const Ref<Object>& part : *list)
            part->Switch(which == now);
}

void RaceCard::Select() {
    FlowPump::Message("Select_" + std::string(Owner().GetName().Text()));
}
