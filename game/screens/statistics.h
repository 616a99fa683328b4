// A career in numbers: what the player has done so far, and the best he has driven at each place.
#pragma once
#include "engine/canvas/text.h"
#include "engine/scene/object.h"

// Writes the display tweaks "DSP_..." whenever it is shown.
class StatsDisplay : public Component {
public:
    void OnEnabled() override;
    void OnFrame() override; // the time goes on
    static void Describe(Type<StatsDisplay>&) {}
};

// The best times of the league that is played, for one kind of event at a time.
class PersonalBestScreen : public Component {
public:
    enum class EventType { NormalRace, TimeTrial, Checkpoint, Elimination, Mirror, HeadToHead, Count };

    EventType displayedEventType = EventType::NormalRace;
    Ref<Text> eventTypeDisplay;
    Ref<Object> table; // that of the league, "F5"; without one the object's own first child

    void CycleTab(int direction);
    void OnEnabled() override;
    static void Describe(Type<PersonalBestScreen>& type);

private:
    void Refresh();
};
std::span<const Word> Words(PersonalBestScreen::EventType);
