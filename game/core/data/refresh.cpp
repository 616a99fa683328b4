#include "engine/scene/search.h"
#include "game/core/data/career.h"
#include "game/core/data/tweaks.h"

void CareerData::RefreshTweaks() {
    World& world = inst->Owner().InWorld();
    const Ref<Object> league = Find(world, "RaceData" + TWK::League);
    TWK::_RaceData.Set(league ? Value(AnyRef(ComponentBelow(*league, typeOf<RaceData>, Among::All)))
                              : Value());
    TWK::MinionsAvailBusy = TWK::_MinionsAvail.AsString() + "/" + TWK::_MinionsBusy.AsString();
    Context::Box("Upgrades", BaseContext::Registered(TWK::League + "Upgrades"));
    Context::Box("UpgradePreview", BaseContext::Registered("PreviewUpgrades"));
    Context::Box("Tier", BaseContext::Registered("Tier" + TWK::League));
    Context::Box("Goals", ContextBox::Get("Goals" + TWK::League).unboxed);
}
