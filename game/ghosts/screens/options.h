// Where the player drives his hot laps: a place on the globe, one of its two layouts, and which ghosts come
// along.
#pragma once
#include "game/ghosts/hot_lap_event.h"
#include "game/screens/event_cards.h"
#include "game/screens/globe.h"
#include "game/screens/minimap.h"
#include "game/tweaks/settings.h"

class Screen_HotLapOptions : public Component {
public:
    Ref<GlobeControl> globe;
    Ref<RaceEventsList> raceEventsList;
    Ref<UIMinimapHelper> minimapHelper;
    Ref<Text> title, locationName;
    List<Ref<Object>> ghostSigns; // there while that ghost comes: the fastest, the own, the friend's
    List<Ref<Object>> ofHotLaps;  // not there before practice and quick races

    void ToggleTop() { Toggle(TWK::TopGhostCar); }
    void ToggleMe() { Toggle(TWK::YourGhostCar); }
    void ToggleFriend() { Toggle(TWK::FriendGhostCar); }

    void OnCreated() override;
    void OnEnabled() override;
    static void Describe(Type<Screen_HotLapOptions>& type);

private:
    void Toggle(int& ghost);
    void ShowGhosts();
    void SelectLocation(const GlobeLocation& location);
    void SelectCard(const RaceEventsListCard& card);
};
