#include "game/flow/garage.h"
#include "game/core/data/career.h"
#include "game/flow/overlays.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/race.h"
#include "game/ui/screens/controls.h"

FlowStep GarageButtons(const FlowStep& from, const Packet& pack) {
    if (pack.name == "GoToMenu_Screen_Upgrade_Tree")
        return Step<F_UpgradeTree>(from);
    if (pack.name == "GoToMenu_Screen_Bodyshell")
        return Step<F_BodyShell>(from);
    return nullptr;
}

F_UpgradeHub::F_UpgradeHub(FlowStep returnTo) : F_Screen(std::move(returnTo), "Screen_PreRace_Upgrades") {
    TWK::ShowUpgradeContinue = 0;
}

FlowStep F_UpgradeHub::Message(const Packet& pack) {
    if (pack.name == "GoToMenu_Screen_PreRace_Upgrades")
        return Self();
    if (pack.name == "GoToMenu_Screen_Trophy_Totals") {
        Close();
        CareerData::Save("");
        return Step<F_TrophyTotalsScreen>(returnTo);
    }
    if (pack.name == "MenuPop" || pack.name == "GoToMenu_Screen_Home") {
        TWK::HintsActive = 0;
        Close();
        CareerData::Save("");
        return Leave();
    }
    const FlowStep deeper = GarageButtons(Self(), pack);
    return deeper ? deeper : F_Screen::Message(pack);
}

F_UpgradeTree::F_UpgradeTree(FlowStep returnTo) : F_Screen(std::move(returnTo), "Screen_Upgrade_Tree") {
    TWK::UpgradeFinished = 0;
}

F_BodyShell::F_BodyShell(FlowStep returnTo) : F_Screen(std::move(returnTo), "Screen_Bodyshell") {
    ActionRelay::Invoke("TriggerMeIn");
}

FlowStep F_BodyShell::Message(const Packet& pack) {
    const FlowStep next = F_Screen::Message(pack);
    if (next.get() != this)
        ActionRelay::Invoke("TriggerMeOut");
    return next;
}

FlowStep F_BodyShell::Resume(const Packet&) {
    ActionRelay::Invoke("TriggerMeIn");
    return Self();
}
