#include "game/garage/upgrade_shop.h"
#include "engine/canvas/hand.h"
#include "engine/scene/search.h"
#include "game/career/perk_registry.h"
#include "game/core/data/career.h"
#include "game/core/data/cont.h"
#include "game/core/tools/collections.h"
#include "game/events/car_upgrade_settings.h"
#include "game/events/upgrade_tree.h"
#include "game/screens/feedback.h"
#include "game/tweaks/driver.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/settings.h"
#include "game/tweaks/story.h"
#include "game/tweaks/twk.h"
#include <cmath>

using MyExtensions::PosMod;

void UpgradeShop::Describe(Type<UpgradeShop>& type) {
    using Self = UpgradeShop;
    type.link("anim", &Self::anim, Link::Here).field("carWobbleAnimator", &Self::carWobbleAnimator);
    type.field("upgradeButtonsParent", &Self::upgradeButtonsParent).field("offer", &Self::offer);
    type.field("pages", &Self::pages).field("goOn", &Self::goOn);
    type.field("sponsorButtonList", &Self::sponsorButtonList).field("perkSlots", &Self::perkSlots);
    type.field("perkSlotParent", &Self::perkSlotParent).field("perkListParent", &Self::perkListParent);
    type.field("perkTemplate", &Self::perkTemplate).field("perkNavigation", &Self::perkNavigation);
    type.field("availableBuffs", &Self::availableBuffs).field("activeBuff", &Self::activeBuff);
    type.field("buffEffectSprites", &Self::buffEffectSprites);
    type.operation("NavigateReel", &Self::NavigateReel);
    type.operation("ChangeUpgradeTab", &Self::ChangeUpgradeTab).operation("ChooseTab", &Self::ChooseTab);
    type.operation("BuyUpgrade", &Self::BuyUpgrade);
    type.operation("BuyCurrentlyVisibleUpgrade", &Self::BuyCurrentlyVisibleUpgrade);
    type.operation("CycleBodyshell", &Self::CycleBodyshell).operation("CyclePattern", &Self::CyclePattern);
    type.operation("ApplySponsor", &Self::ApplySponsor).operation("PickPerkSlot", &Self::PickPerkSlot);
    type.operation("ShowPerksOf", &Self::ShowPerksOf);
    type.operation("LeavePerkList", &Self::LeavePerkList).operation("ClearPerkSlot", &Self::ClearPerkSlot);
    type.operation("BuyMedic", &Self::BuyMedic).operation("BuyHappiness", &Self::BuyHappiness);
    type.operation("LicenseBuff", &Self::LicenseBuff);
    type.operation("CancelBuff", &Self::CancelBuff);
}

// ---- coming in ----

void UpgradeShop::OnCreated() {
    inst = this;
    ResetReels();
}

// After a race the garage opens where the player can do most; whoever shows it has chosen the page before.
void UpgradeShop::OnEnabled() {
    TWK::GarageActive = TWK::UpgradeTab != Leases;
    Perks::PerkRegistry::ApplyCareerPerks();
    if (CONT::Upgrades)
        CONT::Upgrades->RefreshCosts();
    TWK::VisibleUpgrade = TWK::CompFullUpgrades = 0;
    TWK::ShowUpgradeTabs = 1;
    TWK::SelectedPerkSlot = -1;
    ShowPerkList(false);
    tabLocked = false;
    enteredPage = -1;
    RefreshUpgradeButtons();
    RefreshPerkSlots();
    ShowSponsors();
    RefreshSponsorButtons();
    RefreshBuffDisplay();
    ShowNextLevel();
    if (anim) {
        anim->SetNumber("SelectedStaff", 0);
        anim->SetNumber("SelectedEra", static_cast<float>(TWK::LeagueNumber));
    }
}

// Whoever leaves in the middle of something leaves nothing half done.
void UpgradeShop::OnDisabled() {
    if (std::exchange(tabLocked, false))
        TWK::ShowUpgradeContinue = continueBefore;
    TWK::SelectedPerkSlot = -1;
    TWK::BlockInput = 0;
    if (CareerData::loadAllCareerData.Loaded())
        CareerData::Write(""); // paint, sponsors, perks: also of who closes the game here
}

// ---- what has come of it ----

void UpgradeShop::Announce(const Object& over, Provider who, const std::string& title, std::string_view sign,
                           int arrows) {
    if (const Ref<Feedback> notes = FindFirst<Feedback>(Owner().InWorld()))
        notes->ShowJingle(who, title, sign, MiddleOf(over), arrows);
}

void UpgradeShop::TooDear() {
    Feedback::Refuse(Owner().InWorld(), "[UPGRADE_TOO_DEAR]");
}

// ---- reels ----

struct UpgradeShop::Reel {
    int& value;
    int count;
    const char* place; // of the state machine
    void (UpgradeShop::*show)();
};

const UpgradeShop::Reel* UpgradeShop::ReelOf(int tab) {
    static const Reel levels{TWK::VisibleUpgrade, 8, "UpgradeReel", &UpgradeShop::ShowNextLevel},
        staff{TWK::VisibleStaff, 3, "StaffReel", &UpgradeShop::RefreshPerkDisplay},
        sponsors{TWK::VisibleSponsor, 5, "SponsorReel", &UpgradeShop::RefreshSponsorButtons};
    return tab == Levels ? &levels : tab == StaffPerks ? &staff : tab == Sponsors ? &sponsors : nullptr;
}

void UpgradeShop::ResetReels() {
    for (int tab = 0; tab < TabCount; ++tab)
        if (const Reel* reel = ReelOf(tab)) {
            reel->value = 0;
            if (anim)
                anim->SetNumber(reel->place, 0);
        }
}

// Cards turn it too. It takes the short way round: from the first to the last it goes back over the start.
bool UpgradeShop::UpdateReel(const Reel& reel) {
    if (reelNavigation != 0)
        reel.value = PosMod(reel.value - reelNavigation, reel.count);
    if (anim) {
        const float place = anim->Number(reel.place),
                    way = static_cast<float>(reel.value) / static_cast<float>(reel.count) - place,
                    next = place + 0.1f * (way - std::round(way));
        anim->SetNumber(reel.place, next - std::floor(next));
    }
    return std::exchange(shownOnReel, reel.value) != reel.value;
}

void UpgradeShop::OnFrame() {
    if (std::exchange(forceSelectTopPerk, false) && perkNavigation)
        perkNavigation->SelectIndex(0);
    if (const Reel* reel = ReelOf(TWK::UpgradeTab); reel && UpdateReel(*reel))
        (this->*reel->show)();
    reelNavigation = 0;
    if (TWK::UpgradeTab == Levels)
        CheckForFullUpgrades();
    for (std::size_t i = 0; i < std::min(perkSlots.size(), slotStates.size()); ++i)
        if (perkSlots[i] && perkSlots[i]->Owner().Active())
            ShowSlotState(i);
}

// ---- pages ----

namespace {
int* PromptOf(int tab) {
    return tab == UpgradeShop::Levels     ? &TWK::PromptVisitUpgrades
           : tab == UpgradeShop::Shells   ? &TWK::PromptVisitCustomisation
           : tab == UpgradeShop::Sponsors ? &TWK::PromptVisitSponsors
                                          : nullptr;
}
} // namespace

// Who opens a page is in it at once: on the first thing there that can be pressed. But who comes from a race,
// and may still be pressing his way through its screens, is on the button that leads on.
void UpgradeShop::OnLate() {
    const auto tab = static_cast<std::size_t>(TWK::UpgradeTab);
    if (enteredPage == TWK::UpgradeTab || !pages || tab >= pages->Children().size())
        return;
    Hand& hand = Owner().InWorld().Use<Screen>().HandOf(0);
    if (enteredPage < 0 && TWK::ShowUpgradeContinue && goOn) {
        if (goOn->Running()) {
            enteredPage = TWK::UpgradeTab;
            hand.Select(goOn.Get());
        }
        return;
    }
    for (const Ref<Control>& control : pages->Children()[tab]->GetAll<Control>())
        if (control->CanBeSelected()) {
            enteredPage = TWK::UpgradeTab;
            if (int* prompt = PromptOf(enteredPage))
                *prompt = 0; // he has seen it
            return hand.Select(control.Get());
        }
}

void UpgradeShop::ChooseTab(int tab) {
    ChangeUpgradeTab(tab - TWK::UpgradeTab);
}

void UpgradeShop::ChangeUpgradeTab(int direction) {
    constexpr int Staff = 3; // whose perks the list can show
    if (tabLocked)
        return ShowPerksOf(PosMod(TWK::VisibleStaff + direction, Staff));
    TWK::UpgradeTab = PosMod(TWK::UpgradeTab + direction, TabCount);
    TWK::GarageActive = TWK::UpgradeTab != Leases;
    if (const Ref<Feedback> notes = FindFirst<Feedback>(Owner().InWorld()))
        notes->HideJingles();
    shownOnReel = -1;
    RefreshBuffDisplay();
    RefreshUpgradeButtons();
}
