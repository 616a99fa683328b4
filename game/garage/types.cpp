#include "game/garage/types.h"
#include "game/garage/bar_readout.h"
#include "game/garage/body_shell.h"
#include "game/garage/fit_view.h"
#include "game/garage/hire.h"
#include "game/garage/perk_display.h"
#include "game/garage/reel_card.h"
#include "game/garage/upgrade_display.h"
#include "game/garage/upgrade_shop.h"

void AddGarageTypes(Types& types) {
    types.add<UpgradeShop, ReelCard, PerkDisplay, PerkLevelDisplay, PerkActivationRelay, BarReadout>();
    types.add<BodyShellAdjuster, BodyshellDisplay, HireMinionDialog>();
    types.add<UpgradeDisplay, BaseComponentDisplay, ConnectorColour, FitView>();
}
