#include "game/garage/hire.h"
#include "game/career/economy.h"
#include "game/core/data/career.h"
#include "game/core/text/figures.h"
#include "game/core/text/loc.h"
#include "game/events/workers.h"
#include "game/garage/upgrade_display.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/screens/feedback.h"
#include "game/screens/rows.h"
#include "game/tweaks/career.h"
#include "game/tweaks/driver.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/screens.h"

void HireMinionDialog::Describe(Type<HireMinionDialog>& type) {
    using Self = HireMinionDialog;
    type.field("hire", &Self::hire).field("fewer", &Self::fewer).field("more", &Self::more);
    type.operation("IncreaseMinions", &Self::IncreaseMinions);
    type.operation("DecreaseMinions", &Self::DecreaseMinions).operation("HireMinions", &Self::HireMinions);
}

void HireMinionDialog::OnEnabled() {
    minionsToHire = std::min<int>(1, TWK::Workforce);
    Refresh();
}

void HireMinionDialog::Change(int by) {
    minionsToHire = std::clamp(minionsToHire + by, std::min<int>(1, TWK::Workforce), +TWK::Workforce);
    Refresh();
}

void HireMinionDialog::Refresh() {
    SetRowText(Owner(), "Text_Staff_Quota",
               std::to_string(minionsToHire) + "/" + std::to_string(+TWK::Workforce));
    const int price = Economy::ExtraMinionsCost(minionsToHire), left = TWK::Bux - price;
    SetRowText(Owner(), "Text_Full", MyExtensions::Loc("[HIRE]") + " " + MyExtensions::Delimit(price));
    SetRowText(Owner(), "Text_Left",
               left < 0 ? MyExtensions::Loc("[UPGRADE_TOO_DEAR]")
                        : MyExtensions::Loc(
                              MyExtensions::WithParams("[UPGRADE_LEAVES]", MyExtensions::Delimit(left))));
    fewer->Allow(minionsToHire > 1);
    more->Allow(minionsToHire < TWK::Workforce);
    hire->Allow(minionsToHire > 0);
}

void HireMinionDialog::HireMinions() {
    const int price = Economy::ExtraMinionsCost(minionsToHire);
    if (minionsToHire <= 0)
        return;
    if (TWK::Bux < price)
        return Feedback::Refuse(Owner().InWorld(), "[UPGRADE_TOO_DEAR]");
    TWK::Bux -= price;
    TWK::UpdateBux = 1;
    TWK::Workforce -= minionsToHire;
    TWK::MinionsTotal += minionsToHire;
    TWK::MinionsAvail += minionsToHire;
    Workers::Free();
    ++UpgradeDisplay::masterRefreshTally;
    Hullabaloo::AutoPlay("Buy");
    CareerData::Save("");
    OnEnabled();
}
