// What a member of the staff does for the team. It is won once for the whole career, and works while it sits
// in one of the league's five slots and its owner can work. A happy one does more.
#pragma once
#include "game/career/perk_registry.h"
#include "game/career/staff_character.h"
#include "game/input/editions.h"

namespace Perks {
class Perk : public Component {
public:
    // ---- keys of texts ----
    std::string title, description;
    std::string higherDescription; // of the bonus
    std::string request;           // when the staff asks for it
    std::string fallout;           // when that was refused
    std::string infix;
    std::string categorySprite;

    CharType staffType = CharType::Engineer;
    SKUMask validSKUs{static_cast<int>(SKUManager::SKU::All)};
    Vec2 racingTiers{5, 1};              // from the lowest to the highest league that it is good for
    float value = 0, bonusValue = 0;     // what it does, and what for happy staff
    float bonusThreshold = 0;            // happiness from which they are
    bool inactiveBelowThreshold = false; // always the bonus, and no word about it
    Ref<Perk> upgrade, required;         // the next and the one before in its chain

    bool owned = false;
    int onCooldown = 0; // grands prix that it stays out of action

    bool ForLeague(int league) const;
    bool Locked() const;
    bool Awardable(bool allowNotInPost) const;
    std::string Description(bool liveState) const; // liveState: or why it does not work now
    std::string BonusDescription(bool liveState) const;

    virtual void Prepare();
    virtual bool HasBonus() const { return bonusThreshold > BaseCharacter::Furious; }
    virtual std::string Title() const { return title; }
    virtual std::string DescriptionString() const { return description; }
    virtual std::string HigherDescriptionString() const { return higherDescription; }
    virtual std::string Request() const;
    virtual std::string Fallout() const;
    virtual void Apply(bool /*higher*/) {}
    virtual int GetReward() { return 0; } // money after a race
    virtual void OnSlotted() {}
    virtual void OnRaceStart() {}
    virtual void OnRaceEnd() {}
    static void Describe(Type<Perk>& type);
};
} // namespace Perks
