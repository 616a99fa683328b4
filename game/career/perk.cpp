/*
 * Answers whether a perk can be won, whether it works now and which text describes it. The answers
 * combine the perk's own state with the staff member whom CastList has in the matching post.
 * Prepare has to run first, as PerkRegistry::OnCreated sees to, because Awardable relies on the
 * link it sets.
 */
#include "game/career/perk.h"
#include "game/career/cast_list.h"
#include "game/core/text/loc.h"
#include "game/tweaks/twk.h"

namespace Perks {
void Perk::Describe(Type<Perk>& type) {
    type.field("title", &Perk::title).field("description", &Perk::description);
    type.field("higherDescription", &Perk::higherDescription).field("request", &Perk::request);
    type.field("fallout", &Perk::fallout).field("infix", &Perk::infix);
    type.field("categorySprite", &Perk::categorySprite).field("staffType", &Perk::staffType);
    type.field("validSKUs", &Perk::validSKUs).field("racingTiers", &Perk::racingTiers);
    type.field("value", &Perk::value).field("bonusValue", &Perk::bonusValue);
    type.field("bonusThreshold", &Perk::bonusThreshold).field("upgrade", &Perk::upgrade);
    type.field("inactiveBelowThreshold", &Perk::inactiveBelowThreshold);
}

void Perk::Prepare() {
    if (inactiveBelowThreshold) {
        // One below Furious makes HasBonus false, while any happiness from Furious up still passes
        // the threshold and gets bonusValue.
        bonusThreshold = BaseCharacter::Furious - 1;
        inactiveBelowThreshold = false;
    }
    // Only the forward link is a described field; the way back is derived from it here.
    if (upgrade)
        upgrade->required = *this;
    if (higherDescription.empty())
        higherDescription = "[PERK_NO_BONUS]";
}

// x holds the larger number, as league 5 is the lowest: with {4, 2} league 3 passes and league 5
// does not.
bool Perk::ForLeague(int league) const {
    const auto number = static_cast<float>(league);
    return racingTiers.y <= number && number <= racingTiers.x;
}

bool Perk::Locked() const {
    return !CastList::inst->GetHiredStaff(staffType)->Functional() || onCooldown > 0;
}

// A perk without a required one starts its chain and needs no predecessor. allowNotInPost waives
// just the test for a hired owner, whose id is above 0.
bool Perk::Awardable(bool allowNotInPost) const {
    return validSKUs.Matches() && (!required || required->owned) &&
           (allowNotInPost || CastList::inst->GetHiredStaff(staffType)->id > 0) && !owned &&
           ForLeague(TWK::LeagueNumber);
}

// The first reason that fits wins: a perk on cooldown whose owner is also injured reports the
// cooldown. Without liveState staff stays empty, which skips all the reasons.
std::string Perk::Description(bool liveState) const {
    const Ref<StaffCharacter> staff =
        liveState ? CastList::inst->GetHiredStaff(staffType) : Ref<StaffCharacter>();
    if (staff && onCooldown > 0)
        return MyExtensions::WithParams("[PERK_COOLDOWN]", onCooldown);
    if (staff && staff->id == 0)
        return "[PERK_NO_STAFF]";
    if (staff && staff->injured > 0)
        return MyExtensions::WithParams("[PERK_INJURED_STAFF]", staff->injured);
    return DescriptionString();
}

std::string Perk::BonusDescription(bool liveState) const {
    return liveState && Locked() ? "" : HigherDescriptionString();
}

std::string Perk::Request() const {
    return Locale::Get(request);
}

// The cooldown goes into the text, so onCooldown must be set before this is called.
std::string Perk::Fallout() const {
    return Locale::Get(MyExtensions::WithParams(fallout, onCooldown));
}
} // namespace Perks
