// The title screen, and the ways from it into the game.
#pragma once
#include "game/flow/segue.h"

class F_Title : public Flow {
public:
    F_Title();
    FlowStep Message(const Packet& pack) override;

private:
    static void TellOfDamage(); // to what was saved
};

// Straight into the career that was played last.
class F_TitleToGameModeSegue : public F_Segue {
public:
    F_TitleToGameModeSegue();
    FlowStep MoveOn() override;
};

class F_TitleToProfileSegue : public F_Segue {
public:
    FlowStep MoveOn() override;
};
