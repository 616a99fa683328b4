// The three of the player's staff and what they do to each other and to him: one wants to leave, one gets
// hurt, two want opposite things.
#pragma once
#include "game/career/staff_character.h"
#include "game/story/droplet.h"

class StaffLeavingDroplet : public CooldownDroplet {
public:
    Ref<Object> callScreen;
    int falloutPercentage = 100; // that the papers hear of it
    Ref<StaffCharacter> disgruntled;
    Ref<StaffCharacter> caller; // the same one, or a colleague who warns of him

    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<StaffLeavingDroplet>& type);

private:
    bool SomebodyQuits();
    bool SomebodyWarns();
    void Quit();
};

class StaffAccidentDroplet : public CooldownDroplet {
public:
    Ref<Object> callScreen;
    Ref<StaffCharacter> caller;      // who is hurt
    Ref<StaffCharacter> perpetrator; // who did it, perhaps himself

    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<StaffAccidentDroplet>& type);

private:
    bool ByTheirNature();
};

// Two of them, and only one can have it his way.
class DilemmaDroplet : public CooldownDroplet {
public:
    Ref<Object> dilemmaScreen;
    int outcome = -1; // -1: not chosen yet; 1, 2
    List<Ref<StaffCharacter>> availableStaff;

    bool CooledDown() override;
    Routine Execute() override;
    void ChooseOutcome(int choice); // for the buttons
    static void Describe(Type<DilemmaDroplet>& type);
};
