// Back from a race: the menus open with what matters most, and otherwise with the garage.
#pragma once
#include "game/flow/screen_step.h"
#include "game/flow/segue.h"

class F_ExitThroughGiftShop_Segue : public F_Segue {
public:
    F_ExitThroughGiftShop_Segue();
    FlowStep MoveOn() override;
};

// The garage after a race.
class F_ExitThroughGiftShop : public F_Screen {
public:
    F_ExitThroughGiftShop();
    FlowStep Message(const Packet& pack) override;

protected:
    FlowStep Leave() override;
};

// All leagues are won.
class F_ShowVictoryCredits : public F_Screen {
public:
    F_ShowVictoryCredits();
    FlowStep Message(const Packet& pack) override; // "Continue"
};
