// The season's events on the globe: the player chooses where to race. What has changed since he was here last
// is shown first: the flight to the next round, a new season, a new league.
#pragma once
#include "game/flow/screen_step.h"

class GlobeLocation;
class ScreenRaceEvents;

class F_RaceEventsScreen : public F_Screen {
public:
    F_RaceEventsScreen(FlowStep returnTo, bool showPromotionAnim);
    FlowStep Pump() override;
    FlowStep Message(const Packet& pack) override; // "Continue", "ChooseLeague|F4"
    FlowStep Resume(const Packet& pack) override;

protected:
    FlowStep Leave() override;

private:
    void Present(bool promotion);
    void Hold(bool held); // the player may not go on yet
    void GoToNextRound();
    Routine FlyToNextRound();
    bool Hurried();
    bool flying = false, hurried = false;
    Routine Travel(Ref<GlobeLocation> from, Ref<GlobeLocation> to);
    Routine WelcomeToSeason();
    Routine WelcomeToLeague();
    static Routine Resize(Ref<Object> object, float to);

    Ref<ScreenRaceEvents> events; // none on a screen without a globe
};
