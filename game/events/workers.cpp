#include "game/events/workers.h"
#include "game/events/upgrade_node.h"
#include "game/events/upgrade_tree.h"
#include "game/tweaks/driver.h"
#include "game/tweaks/garage.h"

int Workers::Free() {
    constexpr int First = 3;
    if (TWK::MinionsTotal == 0)
        TWK::MinionsTotal = TWK::MinionsAvail = First;
    TWK::MinionsBusy = 0;
    if (UpgradeTree::inst)
        for (const Ref<UpgradeNode>& root : UpgradeTree::inst->componentUpgradeTrees)
            for (const Ref<UpgradeNode>& node : root->Owner().GetAll<UpgradeNode>(Among::All))
                TWK::MinionsBusy += node->staffUsed;
    return TWK::MinionsAvail - TWK::MinionsBusy;
}
