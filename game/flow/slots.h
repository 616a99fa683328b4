// The three places for careers: what lies in each, entering, making and deleting one.
#pragma once
#include "game/flow/screen_step.h"
#include "game/flow/segue.h"

bool CareerExists(int slot); // 1 to 3
void EnterSlot(int slot);    // what is there is loaded into a new career
// The children of the root that hold a career are made anew: nothing of the one before stays.
void BeginIn(int slot);

class F_SaveSlotSelect : public Flow {
public:
    F_SaveSlotSelect();
    FlowStep Message(const Packet& pack) override; // "SelectSlot|2", "DeleteSlot|2", "MenuPop"

    // The controls that the player had in the career that he played last: a new one begins with them.
    static inline std::string mostRecentCareerConfig;
    static void ReadySlots(); // loads one after the other, to show what is in it

private:
    static void SelectLast();
    FlowStep Select(int slot);
    static inline int lastInteractedSlot = -1; // from 0; -1: none in this run
};

class F_ConfirmDeletion : public F_Screen {
public:
    F_ConfirmDeletion(FlowStep returnTo, int slot);
    FlowStep Message(const Packet& pack) override; // "Confirm", "MenuPop"

private:
    int slot;
};

// Saves the career and goes to its hub.
class F_GameModeSegue : public F_Segue {
public:
    F_GameModeSegue();
    FlowStep MoveOn() override;
};

class F_SaveSlotSegue : public F_Segue {
public:
    FlowStep MoveOn() override;
};
