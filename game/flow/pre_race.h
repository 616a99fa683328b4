// From the choice of a race to its track. Before each race the story has its say.
#pragma once
#include "game/flow/screen_step.h"

class F_RaceEventsWaterfall : public Flow {
public:
    explicit F_RaceEventsWaterfall(bool showPromotionAnim);
    FlowStep Message(const Packet& pack) override; // "WaterfallDone"; a rival's challenge
    FlowStep Resume(const Packet& pack) override;

private:
    bool relayShowPromotionAnim; // the screen of events shows the new league
};

class F_PreRaceConfirm : public F_Screen {
public:
    // Who says yes on the phone has no screen behind the question.
    enum class Asked { OnAScreen, OnThePhone };
    explicit F_PreRaceConfirm(FlowStep from, Asked asked = Asked::OnAScreen);
    FlowStep Pump() override;                      // the dialog may close itself
    FlowStep Message(const Packet& pack) override; // "EnterRace"
};

class F_PreRaceWaterfall : public Flow {
public:
    explicit F_PreRaceWaterfall(FlowStep returnTo);
    FlowStep Message(const Packet& pack) override;

private:
    FlowStep returnTo;
};

// On to the track: who races for something is asked first, who only practises is not.
FlowStep TowardsRace(FlowStep from);

// The car will hardly last: mend it, or race all the same.
class F_LastChanceRepair : public F_Screen {
public:
    explicit F_LastChanceRepair(FlowStep returnTo);
    FlowStep Message(const Packet& pack) override; // "RepairAll", "Ignore"
};
