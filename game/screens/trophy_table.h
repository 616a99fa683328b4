// After a race: what its event has to give, goal by goal, and how many cups each place of the league has brought.
#pragma once
#include "game/screens/scene_screen.h"

class Screen_TrophyTable : public SceneScreen {
public:
    Ref<Object> goals;  // of the event: a RewardsRow each
    Ref<Object> places; // "Slot_Trophies_Italy" and so on

    void Enter() override;
    static void Describe(Type<Screen_TrophyTable>& type);

private:
    void ShowPlaces(const std::string& league, const std::string& here);
};
