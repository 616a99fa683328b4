// The garage between races. On six pages the player makes his car better, gives the staff's perks their
// places, dresses the car, borrows technology, and looks after the people who work for him.
//
// Three pages have a reel: a row of things of which one is shown, and which goes round. The state machine of
// the screen knows where each reel is, 0 to 1, and eases after it.
#pragma once
#include "engine/animation/animator.h"
#include "game/career/staff_character.h"
#include "game/events/buffs.h"
#include "game/tweaks/garage.h"
#include "game/ui/screens/nav_list.h"

namespace Perks {
class Perk;
}

class UpgradeShop : public Component {
public:
    static inline Ref<UpgradeShop> inst;
    enum Tab { Levels, StaffPerks, Shells, Sponsors, Leases, People, TabCount }; // the tweak UpgradeTab

    // ---- what is where on the screen ----
    Ref<Object> pages;  // a child each, of which the screen shows one
    Ref<Control> goOn;  // leads to the next race, after one
    Ref<Animator> anim; // "UpgradeReel", "StaffReel", "SponsorReel", "SelectedStaff", "SelectedEra"
    Ref<Animator> carWobbleAnimator;  // its state "Car_Wobble" follows a purchase
    Ref<Object> upgradeButtonsParent; // of "Button_Upgrade_Speed" and the others
    Ref<Object> offer;                // tells what the next level costs and brings
    Ref<Object> sponsorButtonList;    // the first child takes a decal away, the next one is sponsor 0
    List<Ref<Animator>> perkSlots;
    Ref<Object> perkSlotParent, perkListParent; // either the slots are there, or what may go into one
    Ref<Object> perkTemplate;                   // of an entry of that list
    Ref<NavScrollList> perkNavigation;          // the list
    List<Ref<Object>> availableBuffs;
    Ref<Object> activeBuff;
    List<std::string> buffEffectSprites; // by what a lease changes

    bool tabLocked = false;          // while a perk is being chosen
    bool forceSelectTopPerk = false; // with the next frame, when the list has been laid out
    int reelNavigation = 0;          // where the reel shall turn in this frame: -1, 0 or 1

    // ---- pages ----
    void NavigateReel(int direction) { reelNavigation = direction; }
    void ChangeUpgradeTab(int direction);
    void ChooseTab(int tab);

    // ---- the car ----
    void BuyUpgrade(const std::string& stat);
    void BuyCurrentlyVisibleUpgrade();
    void RefreshUpgradeButtons();
    void CheckForFullUpgrades(); // and prepares what the next level would bring
    void CycleBodyshell(int direction);
    void CyclePattern(int direction);
    void ApplySponsor(int button); // puts a decal on the place that the reel shows; 0: takes it away

    // ---- perks ----
    void PickPerkSlot(int slot); // buys it, or asks what shall go into it
    void ShowPerksOf(int staff); // in the list: by the order of the reel
    void LeavePerkList();        // without a choice
    void ClearPerkSlot(int slot);
    void RefreshPerkSlots();
    void RefreshPerkDisplay(); // the list

    // ---- people: 0 engineer, 1 pit crew, 2 commercial manager ----
    void BuyMedic(int member);
    void BuyHappiness(int member);

    // ---- technology on loan ----
    void RefreshBuffDisplay();
    void LicenseBuff(int offer);
    void CancelBuff();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void OnLate() override;
    static void Describe(Type<UpgradeShop>& type);

private:
    struct Reel;
    static const Reel* ReelOf(int tab);
    bool UpdateReel(const Reel& reel);
    void ResetReels();
    void ShowNextLevel();
    void AllowBuying(Control& buy, bool may);
    void ShowOffer();
    void ShowBodyshell();
    void ShowSponsors();
    void RefreshSponsorButtons();
    Routine PreviewNewBodyShell(int level);
    Routine UnlockSlot();
    Routine PickPerk();
    void ReturnToSlot(int slot);
    void ShowPerkList(bool list);
    void ShowSlot(std::size_t slot);
    void ShowSlotState(std::size_t slot);
    void AddPerks(bool owned);
    void Pay(int price);
    void PopulateBuff(Object& card, const Buffs::RandomBuff& lease, int state);
    void ShowCare(); // somebody feels better
    void Announce(const Object& over, Provider who, const std::string& title, std::string_view sign,
                  int arrows);
    void TooDear();

    Seen<int, int, int, bool> offered; // property, level, money, and whether somebody can build it
    std::vector<int> slotStates;       // what the slots' machines show; a hidden one forgets it
    int shownOnReel = -1, enteredPage = -1;
    int continueBefore = 0; // TWK::ShowUpgradeContinue, while a perk is chosen
};
