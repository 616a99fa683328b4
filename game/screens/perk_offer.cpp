#include "game/screens/perk_offer.h"
#include "engine/base/log.h"
#include "engine/base/shuffle.h"
#include "engine/canvas/control.h"
#include "engine/scene/world.h"
#include "game/career/cast_list.h"
#include "game/career/perk.h"
#include "game/career/perk_registry.h"
#include "game/career/tier_context.h"
#include "game/core/data/cont.h"
#include "game/core/flow/pump.h"
#include "game/core/text/loc.h"
#include "game/race/presses.h"
#include "game/screens/rows.h"
#include "game/tweaks/race.h"
#include "game/tweaks/settings.h"

using Perks::Perk;
using Perks::PerkRegistry;

namespace {
constexpr CharType Posts[] = {CharType::Engineer, CharType::Commercial, CharType::PitCrew};
}

void Screen_AllTrophiesDilemma::Describe(Type<Screen_AllTrophiesDilemma>& type) {
    using Self = Screen_AllTrophiesDilemma;
    type.base<SceneScreen>().field("accessories", &Self::accessories);
    type.operation("ChooseOutcome", &Self::ChooseOutcome);
}

// Perks whose post is filled come first; others only when there are not two of them.
List<Ref<Perk>> Screen_AllTrophiesDilemma::FindOffer() {
    List<Ref<Perk>> offer, spare;
    for (const Ref<Perk>& perk : PerkRegistry::inst->allPerks)
        if (perk->Awardable(false))
            offer.push_back(perk);
        else if (perk->Awardable(true))
            spare.push_back(perk);
    for (std::size_t i = 0; offer.size() < 2 && i < spare.size(); ++i)
        offer.push_back(spare[i]);
    Shuffle(offer, Owner().InWorld().FrameSeed(), 100);
    PreferNewTypes(offer);
    return offer;
}

// Two kinds of staff rather than one, and those first from whom the player has nothing yet.
void Screen_AllTrophiesDilemma::PreferNewTypes(List<Ref<Perk>>& offer) {
    List<Ref<Perk>> fresh, known;
    for (const CharType type : Posts) {
        const auto first =
            std::ranges::find(offer, type, [](const Ref<Perk>& perk) { return perk->staffType; });
        if (first != offer.end())
            (PerkRegistry::OwnedOfTypeByTier(type) > 0 ? known : fresh).push_back(*first);
    }
    if (fresh.size() + known.size() < 2)
        return;
    Shuffle(known, Owner().InWorld().FrameSeed() * 13, 10);
    Shuffle(fresh, Owner().InWorld().FrameSeed() * 17, 10);
    for (std::size_t i = 0; fresh.size() < 2; ++i)
        fresh.push_back(known[i]);
    offer = fresh;
}

void Screen_AllTrophiesDilemma::Enter() {
    outcome = -1;
    staff1 = staff2 = {};
    perk1 = perk2 = {};
    if (!PerkRegistry::inst || !CastList::inst)
        return;
    const List<Ref<Perk>> offer = FindOffer();
    if (offer.empty())
        return;
    perk1 = offer.front();
    perk2 = offer[offer.size() > 1 ? 1 : 0];
    staff1 = CastList::inst->GetHiredStaff(perk1->staffType);
    staff2 = CastList::inst->GetHiredStaff(perk2->staffType);
    if (staff1 && staff2) {
        Context::Box("Dilemma1", Provider(staff1));
        Context::Box("Dilemma2", Provider(staff2));
    }
    Log(Level::Information, "Showing Dilemma Screen");
    SceneScreen::Enter();
    MarkChoice();
    if (accessories)
        accessories->Switch(true);
    SetRowText(Owner(), "Text_Perk1_Title", MyExtensions::Loc(perk1->Title()));
    SetRowText(Owner(), "Text_Perk2_Title", MyExtensions::Loc(perk2->Title()));
    SetRowText(Owner(), "Text_Perk1_Desc", MyExtensions::LocOrNot(perk1->Description(false)));
    SetRowText(Owner(), "Text_Perk2_Desc", MyExtensions::LocOrNot(perk2->Description(false)));
    StartRoutine(Choose());
}

// What was taken bears a tick, and the other one can't be taken any more.
void Screen_AllTrophiesDilemma::MarkChoice() {
    for (const int which : {1, 2})
        if (const Ref<Object> offer = Owner().Find("Offer " + std::to_string(which)))
            if (const Ref<Control> take = Below<Control>(*offer)) {
                take->Choose(outcome == which);
                take->Allow(outcome < 0 || outcome == which);
            }
}

Routine Screen_AllTrophiesDilemma::Choose() {
    constexpr double Look = 2; // seconds in which the two show what they think of it
    co_await Until([this] { return outcome > 0; });
    MarkChoice();
    const bool first = outcome == 1;
    const Ref<Perk> perk = first ? perk1 : perk2;
    const Ref<StaffCharacter> chosen = first ? staff1 : staff2, other = first ? staff2 : staff1;
    const auto feel = [](const Ref<StaffCharacter>& who, float change) {
        if (who)
            who->ContextSet("RelModSpread", change);
    };
    const auto type = std::ranges::find(Posts, perk->staffType);
    TWK::PostRaceStaffTab = static_cast<int>(type - std::begin(Posts));
    const float liked = chosen ? TWK::PickedPerkRelMod * chosen->personality.perkChoicePositiveMod : 0;
    if (!(chosen == other)) {
        feel(chosen, liked);
        feel(other, chosen ? TWK::NotPickedPerkRelMod * chosen->personality.perkChoiceNegativeMod : 0);
    }
    perk->owned = true;
    PerkRegistry::CheckForUpgradedPerks();
    if (std::ranges::find(CONT::Tier->activePerks, perk) != CONT::Tier->activePerks.end())
        TWK::PostRaceStaffTab = -1; // it has taken its forerunner's place: none is to be chosen
    co_await SecondsOrPress(&Owner().InWorld(), Look);
    Leave();
    if (accessories)
        accessories->Switch(false);
    if (chosen == other)
        feel(chosen, liked);
    FlowPump::Message("DoneDilemma");
}
