#include "game/screens/upgrade_shop.h"
#include "engine/base/log.h"
#include "engine/canvas/control.h"
#include "engine/canvas/meter.h"
#include "engine/scene/world.h"
#include "game/career/cast_list.h"
#include "game/career/perk_registry.h"
#include "game/career/trophy_cabinet.h"
#include "game/core/data/career.h"
#include "game/core/data/cont.h"
#include "game/core/text/figures.h"
#include "game/core/text/loc.h"
#include "game/events/car_upgrade_settings.h"
#include "game/events/goal_selection.h"
#include "game/events/upgrade_tree.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/screens/rows.h"
#include "game/story/droplet.h"
#include "game/tweaks/twk.h"

namespace {
constexpr const char* Stats[] = {"Acceleration", "Speed",    "Efficiency", "GearChange",
                                 "Braking",      "TyreWear", "TyreGrip",   "Aerodynamics"};

int Limit() {
    return UpgradeTree::inst ? UpgradeTree::inst->UpperLimit(TWK::LeagueNumber) : UpgradeTree::Top;
}
bool EngineerWorks() {
    return CastList::inst && CastList::inst->hiredEngineer && CastList::inst->hiredEngineer->Functional();
}
} // namespace

void UpgradeShop::Describe(Type<UpgradeShop>& type) {
    type.field("upgradeButtonsParent", &UpgradeShop::upgradeButtonsParent);
    type.operation("BuyUpgrade", &UpgradeShop::BuyUpgrade);
}

void UpgradeShop::OnEnabled() {
    Perks::PerkRegistry::ApplyCareerPerks();
    if (CONT::Upgrades)
        CONT::Upgrades->RefreshCosts();
    RefreshUpgradeButtons();
}

void UpgradeShop::BuyUpgrade(const std::string& stat) {
    const Ref<CarUpgradeSettings> car = CONT::Upgrades;
    if (!car || !EngineerWorks())
        return Hullabaloo::AutoPlay("Error");
    Log(Level::Information, "BUYING: " + stat);
    const int level = car->Contextualise(stat).ToInt(), price = car->Contextualise("Cost" + stat).ToInt();
    if (level >= Limit() || TWK::Bux < price)
        return Hullabaloo::AutoPlay("Error");
    ++TWK::UpgradesBought;
    TrophyCabinet::Award("OneUpgrade");
    Droplet::TriggerCooldown("CheckUpgradeLag", Droplet::Cooldown::Races, 3);
    car->ContextSet(stat, level + 1);
    TWK::Bux -= price;
    TWK::UpdateBux = 1;
    if (CONT::Goals)
        CONT::Goals->IncBuyUpgrade();
    if (!car->PurchaseAvailable())
        TrophyCabinet::Award("FullUpgrade");
    CareerData::Save("");
    Hullabaloo::AutoPlay(level + 1 == Limit() ? "UpgradeComplete" : "Buy");
    if (UpgradeTree::inst)
        UpgradeTree::inst->RefreshTweaks();
    RefreshUpgradeButtons();
}

// What is full cannot be pressed; what is too dear can, and says so with its colour.
void UpgradeShop::RefreshUpgradeButtons() {
    const Ref<CarUpgradeSettings> car = CONT::Upgrades;
    if (!car || !upgradeButtonsParent)
        return;
    const int limit = Limit(), first = UpgradeTree::inst ? UpgradeTree::inst->LowerLimit(TWK::LeagueNumber) : 0;
    for (const std::string stat : Stats) {
        const Ref<Object> button = upgradeButtonsParent->Find("Button_Upgrade_" + stat);
        if (!button)
            continue;
        const int level = car->Contextualise(stat).ToInt(), price = car->Contextualise("Cost" + stat).ToInt();
        const bool full = level >= limit;
        if (const Ref<Control> control = button->Get<Control>())
            control->Allow(!full);
        if (const Ref<Meter> meter = Below<Meter>(*button))
            meter->Set(static_cast<float>(level - first));
        SetRowText(*button, "Text_Cost",
                   full ? MyExtensions::Loc("[UPGRADE_FULL]") : MyExtensions::Delimit(price));
        ShowRowPart(*button, "Coin", !full);
        if (const Ref<Text> cost = MyExtensions::GetComponentInChild<Text>(*button, "Text_Cost"))
            cost->tint.alpha = full || price <= TWK::Bux ? 1 : 0.45f;
    }
}
