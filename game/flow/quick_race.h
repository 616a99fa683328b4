// A race that counts for nothing: the player says what it is like, and drives it.
#pragma once
#include "game/flow/screen_step.h"

class QuickRaceConfig;
class WorldEvent;

class F_QuickRaceConfig : public F_Screen {
public:
    explicit F_QuickRaceConfig(FlowStep returnTo);
    FlowStep Message(const Packet& pack) override; // "Select_" and a track; "GoToMenu_Screen_PreRace_Car"

protected:
    FlowStep Leave() override;

private:
    bool Prepare();

    Ref<QuickRaceConfig> config; // none where there is no such screen
    Ref<WorldEvent> before;      // what was chosen when the player came
};
