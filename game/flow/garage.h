// The garage: what the car is made of, and what it looks like.
#pragma once
#include "game/flow/screen_step.h"

class F_UpgradeHub : public F_Screen {
public:
    explicit F_UpgradeHub(FlowStep returnTo);
    FlowStep Message(const Packet& pack) override;
};

class F_UpgradeTree : public F_Screen {
public:
    explicit F_UpgradeTree(FlowStep returnTo);
};

class F_BodyShell : public F_Screen {
public:
    explicit F_BodyShell(FlowStep returnTo);
    FlowStep Message(const Packet& pack) override;
    FlowStep Resume(const Packet& pack) override;
};

// What both garages, that before a race and that after one, lead to; empty for any other message.
FlowStep GarageButtons(const FlowStep& from, const Packet& pack);
