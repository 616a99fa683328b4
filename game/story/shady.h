// A man without a name offers deals: a rival who stays off the podium, a rival whose car does not make it.
// After the race he pays, or somebody has found out.
#pragma once
#include "game/story/droplet.h"

// The offer, before a grand prix.
class ShadyCharacterDroplet : public CooldownDroplet {
public:
    using HandleChoice = void (ShadyCharacterDroplet::*)(bool accepted);

    Ref<Object> callScreen;
    std::string body, opt1, opt2; // keys with parameters
    int happiness = 0;
    HandleChoice choiceHandler = nullptr;

    bool CooledDown() override;
    Routine Execute() override;
    Routine DoCall();
    void Decide(bool accepted) { (this->*choiceHandler)(accepted); }
    void HandleFixPodium(bool accepted);
    void HandleNobble(bool accepted);
    void HandleMatchFix(bool accepted);
    static void Describe(Type<ShadyCharacterDroplet>& type);

private:
    bool OfferPodium();
    bool OfferNobble();
    void Settle(bool accepted, const char* outcome);
};

// Somebody was paid to see to a rival's car: did he?
class CheckNobbleDroplet : public CooldownDroplet {
public:
    int failChance = 0; // percent: that he was caught
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<CheckNobbleDroplet>& type);
};

// The call after the race, with the money.
class ShadyResultDroplet : public CooldownDroplet {
public:
    Ref<Object> callScreen;
    int reward = 0; // Bux
    std::string body;
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<ShadyResultDroplet>& type);
};

// A reporter has heard of the podium that was bought.
class MatchFixingDroplet : public CooldownDroplet {
public:
    float percentage = 10;
    int falloutChance = 100;
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<MatchFixingDroplet>& type);
};
