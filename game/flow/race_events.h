// The season's events on the globe: the player chooses where to race. What has changed since he was here last
// is shown first: the flight to the next round, a new season, a new league.
#pragma once
#include "game/flow/screen_step.h"

class F_RaceEventsScreen : public F_Screen {
public:
    F_RaceEventsScreen(FlowStep returnTo, bool showPromotionAnim);
    FlowStep Pump() override;
    FlowStep Message(const Packet& pack) override; // "Continue"
    FlowStep Resume(const Packet& pack) override;

protected:
    FlowStep Leave() override;
};
