// The three places for careers: entering, making and deleting one.
#pragma once
#include "game/flow/segue.h"

bool CareerExists(int slot); // 1 to 3
void EnterSlot(int slot);    // what is there is loaded into a new career

class F_SaveSlotSelect : public Flow {
public:
    F_SaveSlotSelect();
    FlowStep Message(const Packet& pack) override; // "SelectSlot|2", "DeleteSlot|2", "MenuPop"

private:
    FlowStep Select(int slot);
};

class F_ConfirmDeletion : public Flow {
public:
    F_ConfirmDeletion(FlowStep returnTo, int slot) : returnTo(std::move(returnTo)), slot(slot) {}
    FlowStep Message(const Packet& pack) override; // "Confirm", "MenuPop"

private:
    FlowStep returnTo;
    int slot;
};

// Begins a career in an empty slot.
class F_CreateCareer_EnterName : public Flow {
public:
    explicit F_CreateCareer_EnterName(int slot);
    FlowStep Message(const Packet& pack) override; // "DriverCreationContinue", "MenuPop"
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
