#include "game/garage/upgrade_display.h"
#include "engine/base/log.h"
#include "engine/canvas/control.h"
#include "game/core/data/career.h"
#include "game/core/text/figures.h"
#include "game/core/text/loc.h"
#include "game/events/specialisms.h"
#include "game/events/upgrade_tree.h"
#include "game/events/workers.h"
#include "game/garage/bar_readout.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/screens/feedback.h"
#include "game/screens/rows.h"
#include "game/story/droplet.h"
#include "game/tweaks/screens.h"

using MyExtensions::Loc;

void StatBarConfig::Describe(Type<StatBarConfig>& type) {
    type.field("displayName", &StatBarConfig::displayName).field("statName", &StatBarConfig::statName);
    type.field("maxValue", &StatBarConfig::maxValue);
}

void UpgradeDisplay::Describe(Type<UpgradeDisplay>& type) {
    type.field("statBars", &UpgradeDisplay::statBars);
    type.operation("ButtonUpgradePressed", &UpgradeDisplay::ButtonUpgradePressed);
}

void UpgradeDisplay::OnEnabled() {
    if (UpgradeTree::inst)
        node = UpgradeTree::inst->FindNode(Owner().GetName().Text());
    if (node)
        ConfigureContents();
}

void UpgradeDisplay::OnFrame() {
    if (refreshTally >= masterRefreshTally || !node)
        return;
    Log(Level::Information, "Refreshing: " + Owner().GetName().Text());
    refreshTally = masterRefreshTally;
    ConfigureContents();
}

// ---- what it shows ----

void UpgradeDisplay::ConfigureContents() {
    ShowTimer();
    ShowButton();
    const int owned = node->notchesOwned, last = static_cast<int>(node->notches.size());
    for (const StatBarConfig& bar : statBars) {
        const auto amount = [&](int notch) {
            return node->GetStatModifierAmount(bar.statName, static_cast<std::size_t>(notch));
        };
        const int now = amount(std::max(owned - 1, 0));
        const bool more = owned > 0 && owned < last;
        ShowStatMod(bar.displayName, SignedValue(now) + (more ? " (" + SignedValue(amount(owned)) + ")" : ""),
                    now >= 0, more);
    }
}

// How many races the work on the next step takes, or still takes.
void UpgradeDisplay::ShowTimer() {
    const bool busy = node->researchTimer > 0;
    Enable("Upgrade_Timer", busy || !node->AllOwned());
    const int delay =
        busy || !Specialisms::inst ? 0 : Specialisms::inst->Of(node->componentType).researchDelay;
    Enable("Specialism_Boost_Pos", delay < 0);
    Enable("Specialism_Boost_Neg", delay > 0);
    if (busy || !node->AllOwned())
        SetRowText(Owner(), "Text_Upgrade_Timer_Value",
                   std::to_string(busy ? node->researchTimer : node->Next().researchTime));
}

void UpgradeDisplay::ShowButton() {
    const UpgradeTree& tree = *UpgradeTree::inst;
    const bool busy = node->researchTimer > 0, open = !busy && !node->AllOwned() && node->Accessible();
    std::string caption = "[LOCKED]", picture = tree.inaccessibleImage;
    if (busy && node->notchesOwned == 0) {
        caption = "[RESEARCHING]";
        picture = tree.notInstalledImage;
    } else if (busy || node->AllOwned()) {
        caption = node->installed ? "[INSTALLED]" : "[INSTALL]";
        picture = node->installed ? tree.installedImage : tree.notInstalledImage;
    } else if (open) {
        const int missing = node->StaffNeeded() - Workers::Free();
        caption = !node->Affordable() ? "[DEVELOP_TOO_DEAR]"
                  : missing > 0       ? MyExtensions::WithParams("[DEVELOP_WORKERS]", missing)
                                      : "[DEVELOP]";
        picture = !node->Affordable() ? tree.researchUnaffordableImage
                  : node->installed   ? tree.researchAvailableInstalledImage
                                      : tree.researchAvailableImage;
    }
    SetRowText(Owner(), "Text_Full", Loc(caption));
    SetImage("img_button", picture);
    Enable("Price", open);
    if (open)
        SetRowText(Owner(), "Text_Cost", MyExtensions::Delimit(node->Next().realCost));
}

std::string UpgradeDisplay::SignedValue(int value) {
    return value == 0 ? "-" : (value > 0 ? "+" : "") + std::to_string(value);
}

void UpgradeDisplay::ShowStatMod(const std::string& child, const std::string& text, bool positive,
                                 bool wide) {
    constexpr float Narrow = 65, Wide = 130;
    const Ref<Object> stat = Owner().Find(child);
    if (!stat)
        return;
    ShowRowPart(*stat, "img_Hint_Pos", positive);
    ShowRowPart(*stat, "img_Hint_Neg", !positive);
    const Ref<Object> hint = stat->Find(positive ? "img_Hint_Pos" : "img_Hint_Neg");
    if (const Ref<Rect> rect = hint ? hint->Get<Rect>() : nullptr) {
        rect->size.x = wide ? Wide : Narrow;
        SetRowText(*hint, "Text_Hint", text);
    }
}

void UpgradeDisplay::Enable(std::string_view child, bool on) {
    ShowRowPart(Owner(), child, on);
}

void UpgradeDisplay::SetImage(std::string_view child, const std::string& sprite) {
    if (const Ref<Image> image = MyExtensions::GetComponentInChild<Image>(Owner(), child))
        image->sprite = sprite;
}

void UpgradeDisplay::ConfigureBar(const std::string& child, const std::string& stat, int maximum) {
    const Ref<Object> place = Owner().Find(child);
    const Ref<BarReadout> bar = place ? Below<BarReadout>(*place) : Ref<BarReadout>();
    if (!bar)
        return;
    const auto applied = UpgradeNode::appliedMods.find(stat);
    bar->maxScaleValue = maximum;
    bar->visibleScaleValue = static_cast<float>(node->GetMaxStatValue(stat, false));
    bar->fillValue = applied == UpgradeNode::appliedMods.end() ? 0 : static_cast<float>(applied->second);
    if (child == "RELIABILITY")
        bar->glowValue = bar->fillValue - node->wear;
}

void BaseComponentDisplay::ConfigureContents() {
    ShowButton();
    UpgradeNode::appliedMods.clear();
    node->Apply(false, true);
    for (const StatBarConfig& bar : statBars)
        ConfigureBar(bar.displayName, bar.statName, bar.maxValue);
}

// ---- what it does ----

// A worn part is mended and developed with the same press.
void UpgradeDisplay::ButtonUpgradePressed() {
    if (!node)
        return;
    const auto done = [] {
        if (UpgradeTree::inst)
            UpgradeTree::inst->RefreshTweaks();
        ++masterRefreshTally;
        TWK::UpdateBux = 1;
        CareerData::Save("");
        Hullabaloo::AutoPlay("Buy");
    };
    if (node->installed && node->wear > 0 && node->RepairAffordable()) {
        node->Repair();
        done();
    }
    if (!node->installed && node->notchesOwned > 0) {
        node->UninstallTree();
        node->Install();
        return done();
    }
    if (node->researchTimer > 0 || node->AllOwned() || !node->Accessible())
        return Hullabaloo::AutoPlay("Error");
    World& world = Owner().InWorld();
    if (!node->Affordable())
        return Feedback::Refuse(world, "[UPGRADE_TOO_DEAR]");
    if (const int missing = node->StaffNeeded() - Workers::Free(); missing > 0)
        return Feedback::Refuse(world, MyExtensions::WithParams("[WORKERS_MISSING]", missing));
    Droplet::TriggerCooldown("UpgradePrompt", Droplet::Cooldown::Races, 5);
    node->PurchaseNotch();
    done();
}

// ---- lines ----

void ConnectorColour::Describe(Type<ConnectorColour>& type) {
    type.field("linkTo", &ConnectorColour::linkTo).field("linkFrom", &ConnectorColour::linkFrom);
    type.field("sortWith", &ConnectorColour::sortWith).field("targets", &ConnectorColour::targets);
}

void ConnectorColour::OnCreated() {
    if (targets.empty())
        targets = Owner().GetAll<Image>(Among::All);
}

void ConnectorColour::OnFrame() {
    if (refreshTally >= UpgradeDisplay::masterRefreshTally)
        return;
    const Ref<UpgradeNode> to = linkTo ? linkTo->node : nullptr, from = linkFrom ? linkFrom->node : to;
    if (!to || !from || !UpgradeTree::inst)
        return; // asks again with the next frame
    refreshTally = UpgradeDisplay::masterRefreshTally;
    const UpgradeTree& tree = *UpgradeTree::inst;
    const bool built = to->installed && from->installed && !to->isBaseComponent;
    for (const Ref<Image>& target : targets)
        target->colour = built                                            ? tree.connectorColInstalled
                         : to->notchesOwned > 0 && from->notchesOwned > 0 ? tree.connectorColNotInstalled
                                                                          : tree.connectorColUnavailable;
    if (built && sortWith) // above those that are not
        Owner().MoveTo(*Owner().Parent());
}
