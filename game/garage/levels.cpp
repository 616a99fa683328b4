// The first page: eight properties of the car, each in levels.
#include "engine/base/log.h"
#include "engine/canvas/hand.h"
#include "engine/canvas/meter.h"
#include "engine/scene/world.h"
#include "game/career/cast_list.h"
#include "game/career/trophy_cabinet.h"
#include "game/core/data/career.h"
#include "game/core/data/cont.h"
#include "game/core/text/figures.h"
#include "game/core/text/loc.h"
#include "game/events/car_upgrade_settings.h"
#include "game/events/goal_selection.h"
#include "game/events/upgrade_tree.h"
#include "game/garage/upgrade_shop.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/screens/rows.h"
#include "game/story/droplet.h"
#include "game/tweaks/career.h"
#include "game/tweaks/driver.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/twk.h"

namespace {
struct Stat {
    const char* name;
    Buffs::Effect effect; // of borrowed technology
};
// In the order of the reel.
using Effect = Buffs::RandomBuff;
constexpr Stat Stats[] = {{"Acceleration", Effect::Acceleration}, {"Speed", Effect::TopSpeed},
                          {"Efficiency", Effect::Efficiency},     {"GearChange", Effect::GearChange},
                          {"Braking", Effect::Braking},           {"TyreWear", Effect::TyreWear},
                          {"TyreGrip", Effect::TyreGrip},         {"Aerodynamics", Effect::Aerodynamics}};

const Stat* VisibleStat() {
    const auto place = static_cast<std::size_t>(TWK::VisibleUpgrade);
    return place < std::size(Stats) ? &Stats[place] : nullptr;
}

int Limit() {
    return UpgradeTree::inst ? UpgradeTree::inst->UpperLimit(TWK::LeagueNumber) : UpgradeTree::Top;
}
bool EngineerWorks() {
    return CastList::inst && CastList::inst->hiredEngineer && CastList::inst->hiredEngineer->Functional();
}
} // namespace

void UpgradeShop::BuyCurrentlyVisibleUpgrade() {
    if (const Stat* stat = VisibleStat())
        BuyUpgrade(stat->name);
}

void UpgradeShop::BuyUpgrade(const std::string& stat) {
    const Ref<CarUpgradeSettings> car = CONT::Upgrades;
    if (!car || !EngineerWorks())
        return Hullabaloo::AutoPlay("Error");
    Log(Level::Information, "BUYING: " + stat);
    const int level = car->Contextualise(stat).ToInt(), price = car->Contextualise("Cost" + stat).ToInt();
    if (level < Limit() && TWK::Bux >= price) {
        ++TWK::UpgradesBought;
        TrophyCabinet::Award("OneUpgrade");
        Droplet::TriggerCooldown("CheckUpgradeLag", Droplet::Cooldown::Races, 3);
        car->ContextSet(stat, level + 1);
        if (level + 1 == Limit())
            Hullabaloo::AutoPlay("UpgradeComplete");
        Pay(price);
        if (CONT::Goals)
            CONT::Goals->IncBuyUpgrade();
        if (car->CheapestUpgradeCost() == CarUpgradeSettings::NoMore)
            TrophyCabinet::Award("FullUpgrade");
        CheckForFullUpgrades();
        CareerData::Save("");
        Hullabaloo::AutoPlay("Buy");
        if (carWobbleAnimator)
            carWobbleAnimator->Play("Car_Wobble");
        Announce(*pages, {}, "[STAT_" + stat + "]", "Part", 1);
        // Better wings bring a new body shell: with the first and the third level of a league.
        if (const int before = level % 3; stat == "Aerodynamics" && before != 1)
            StartRoutine(PreviewNewBodyShell(before + 1));
        if (UpgradeTree::inst)
            UpgradeTree::inst->RefreshTweaks();
    }
    RefreshUpgradeButtons();
}

void UpgradeShop::Pay(int price) {
    TWK::Bux -= price;
    TWK::UpdateBux = 1;
}

void UpgradeShop::ShowNextLevel() {
    CheckForFullUpgrades();
    if (UpgradeTree::inst)
        UpgradeTree::inst->RefreshTweaks();
}

// The preview has the car as it would be with the next level of what the reel shows.
void UpgradeShop::CheckForFullUpgrades() {
    const Ref<CarUpgradeSettings> car = CONT::Upgrades, preview = CONT::UpgradePreview;
    if (!car || !preview)
        return;
    const Stat* stat = VisibleStat();
    const int limit = Limit(), level = stat ? car->Contextualise(stat->name).ToInt() : 0;
    preview->Clone(*car);
    if (stat)
        preview->ContextSet(stat->name, std::min(level + 1, limit));
    TWK::BuffMod = stat ? Buffs::ModString(stat->effect) : "";
    TWK::CurrentUpgradeLevel = level;
    if (std::exchange(TWK::CompFullUpgrades, level == limit) == 0 && level == limit)
        TrophyCabinet::Award("MaxUpgrade");
    ShowOffer();
}

// Who has bought what he could is not left on a button that does nothing any more.
void UpgradeShop::AllowBuying(Control& buy, bool may) {
    Hand& hand = Owner().InWorld().Use<Screen>().HandOf(0);
    if (buy.usable && !may && hand.Selected() == &buy)
        hand.Select(goOn && goOn->Running() ? goOn.Get() : nullptr); // nothing: the first one there is
    buy.Allow(may);
    if (const Ref<Object> price = buy.Owner().Find("Text_Cost"))
        price->Get<Text>()->colour = Tone(may ? "ink" : "white");
}

// A button that cannot be pressed says why.
void UpgradeShop::ShowOffer() {
    const Stat* stat = VisibleStat();
    const bool works = EngineerWorks();
    if (!offer || !stat ||
        !offered.Differs(std::tie(TWK::VisibleUpgrade, TWK::CurrentUpgradeLevel, TWK::Bux, works)))
        return;
    const int price = CONT::Upgrades->Contextualise(std::string("Cost") + stat->name).ToInt();
    const bool full = TWK::CompFullUpgrades != 0, dear = !full && price > TWK::Bux;
    SetRowText(*offer, "Text", MyExtensions::Loc(std::string("[STAT_") + stat->name + "]"));
    const std::string note = full     ? "[UPGRADE_ALL_BUILT]"
                             : !works ? "[UPGRADE_NO_ENGINEER]"
                             : dear   ? "[UPGRADE_TOO_DEAR]"
                                      : std::string("[STATDESC_") + stat->name + "]";
    SetRowText(*offer, "Note", MyExtensions::Loc(note));
    SetRowText(*offer, "Text_Cost", full ? "" : MyExtensions::Delimit(price));
    SetRowText(*offer, "Left",
               full || dear || !works ? ""
                                      : MyExtensions::Loc(MyExtensions::WithParams(
                                            "[UPGRADE_LEAVES]", MyExtensions::Delimit(TWK::Bux - price))));
    ShowRowPart(*offer, "Coin", !full);
    if (const Ref<Control> buy = MyExtensions::GetComponentInChild<Control>(*offer, "Buy"))
        AllowBuying(*buy, !full && !dear && works);
    ShowRowPart(*offer, "Buy", !full);
}

// What is full cannot be pressed; what is too dear can, and says so with its colour.
void UpgradeShop::RefreshUpgradeButtons() {
    const Ref<CarUpgradeSettings> car = CONT::Upgrades;
    if (car && upgradeButtonsParent) {
        const int limit = Limit(),
                  first = UpgradeTree::inst ? UpgradeTree::inst->LowerLimit(TWK::LeagueNumber) : 0;
        for (const Stat& stat : Stats) {
            const Ref<Object> button = upgradeButtonsParent->Find(std::string("Button_Upgrade_") + stat.name);
            if (!button)
                continue;
            const int level = car->Contextualise(stat.name).ToInt(),
                      price = car->Contextualise(std::string("Cost") + stat.name).ToInt();
            const bool full = level >= limit;
            if (const Ref<Control> control = button->Get<Control>())
                control->Allow(!full);
            if (const Ref<Animator> animator = button->Get<Animator>())
                animator->SetFlag("Complete", full);
            if (const Ref<Meter> meter = Below<Meter>(*button))
                meter->Set(static_cast<float>(level - first));
            SetRowText(*button, "Text_Cost",
                       full ? MyExtensions::Loc("[UPGRADE_FULL]") : MyExtensions::Delimit(price));
            ShowRowPart(*button, "Coin", !full);
            if (const Ref<Text> cost = MyExtensions::GetComponentInChild<Text>(*button, "Text_Cost"))
                cost->tint.alpha = full || price <= TWK::Bux ? 1 : 0.45f;
        }
    }
    ShowBodyshell();
}
