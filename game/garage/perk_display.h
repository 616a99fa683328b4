// Something that the staff can do, as a card: a press gives it the place that was chosen, or takes its place
// away.
#pragma once
#include "engine/animation/animator.h"
#include "engine/canvas/text.h"
#include "game/career/perk.h"

class PerkDisplay : public Component {
public:
    enum class State { Locked, Owned, Active }; // Active: it has a place in this league

    Ref<Animator>
        lockedUnlockedOwned; // "State", "Ecstatic", "NoBonus", and a third layer for what is out of action
    Ref<Perks::Perk> perk;
    Ref<Text> titleText, descriptionText, bonusDescriptionText;

    State EffectiveState() const;
    void HookUp(const Ref<Perks::Perk>& of);
    void Activate(); // the card is pressed
    void OnFrame() override;
    static void Describe(Type<PerkDisplay>& type);

private:
    void Show();
    void ShowState();
};

// Around the cards of somebody's perks: closed until he has come so far, and marked when all of them are there.
class PerkLevelDisplay : public Component {
public:
    enum class State { Locked, Unlocked, Complete };

    Ref<Animator> lockedUnlockedAnim; // "State"
    CharType staffType = CharType::Engineer;
    int staffLevelRequired = 0;
    List<Ref<PerkDisplay>> contents;

    void Gather(CharType of); // the cards below it are his
    int GetStaffLevel() const;
    bool Unlocked() const { return GetStaffLevel() >= staffLevelRequired; }
    State EffectiveState() const;
    void OnCreated() override { Gather(staffType); }
    void OnFrame() override;
    static void Describe(Type<PerkLevelDisplay>& type);
};

// Presses one of the cards below it, for who has only its number.
class PerkActivationRelay : public Component {
public:
    void ActivatePerk(int number);
    static void Describe(Type<PerkActivationRelay>& type);
};

// What a card or a slot tells of a perk beside its texts: whose it is, and what it is about.
void ShowPerkSigns(Object& card, const Perks::Perk& perk);
bool OwnerIsEcstatic(const Perks::Perk& perk); // happy enough for its bonus
