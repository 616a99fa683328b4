#include "game/events/bodyshell.h"

void Bodyshell::Describe(Type<Bodyshell>& type) {
    type.field("leagues", &Bodyshell::leagues).field("owned", &Bodyshell::owned);
    type.field("uses", &Bodyshell::uses).field("rigs", &Bodyshell::rigs);
    type.field("shape", &Bodyshell::shape);
}

void CosmeticShell::Describe(Type<CosmeticShell>& type) {
    type.field("cost", &CosmeticShell::cost).field("owned", &CosmeticShell::owned);
}

void BodyshellSettings::Describe(Type<BodyshellSettings>& type) {
    type.field("frontWingLiftRange", &BodyshellSettings::frontWingLiftRange);
    type.field("frontWingDragRange", &BodyshellSettings::frontWingDragRange);
    type.field("rearWingLiftRange", &BodyshellSettings::rearWingLiftRange);
    type.field("rearWingDragRange", &BodyshellSettings::rearWingDragRange);
}
