// Short calls of the player's staff: what he has overlooked, what he could buy, and how the season was.
#pragma once
#include "game/career/staff_character.h"
#include "game/story/droplet.h"

class FirstTimeHintCallDroplet : public CooldownDroplet {
public:
    Ref<Object> callScreen;
    std::string bodyText;
    Ref<StaffCharacter> caller;

    bool CooledDown() override;
    Routine Execute() override;
    static bool PerkSlottedOrNoPerks(CharType staffType); // no: one could be of use and is not
    static void Describe(Type<FirstTimeHintCallDroplet>& type);

private:
    bool RivalRelations();
    bool UnslottedPerks();
    bool ExcessFuel();
};

// Money lies about: for an upgrade, or because nobody looks for sponsors.
class CheckUpgradeLagDroplet : public CooldownDroplet {
public:
    Ref<Object> callScreen;
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<CheckUpgradeLagDroplet>& type);
};

// There is something to develop for the car's parts.
class UpgradePromptDroplet : public CooldownDroplet {
public:
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<UpgradePromptDroplet>& type) { type.base<CooldownDroplet>(); }
};

class SeasonOutcomeDroplet : public CooldownDroplet { // of one that did not end with a promotion
public:
    Ref<Object> callScreen;
    int reward = 0; // happiness for everybody
    std::string body;
    bool CooledDown() override;
    Routine Execute() override;
    void ChooseCallContent();
    static void Describe(Type<SeasonOutcomeDroplet>& type);
};

// Always hands on to its fail streams.
class InterestedSponsorDroplet : public CooldownDroplet {
public:
    bool CooledDown() override { return false; }
    Routine Execute() override { co_return; }
    static void Describe(Type<InterestedSponsorDroplet>& type) { type.base<CooldownDroplet>(); }
};
