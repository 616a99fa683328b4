#include "engine/scene/search.h"
#include "game/core/data/career.h"
#include "game/core/data/tweaks.h"
#include "game/tweaks/career.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/settings.h"

namespace {
void Run(Refresh step) {
    CareerData::refresh[step].Call("Refreshing a part of the career: ");
}

// The league's grid, which stands in the scene.
void FindRaceData(World& world) {
    const Ref<Object> league = Find(world, "RaceData" + TWK::League);
    TWK::_RaceData.Set(league ? Value(AnyRef(league->FindComponent(typeOf<RaceData>))) : Value());
}

void FillBoxes() {
    Context::Box("Upgrades", BaseContext::Registered(TWK::League + "Upgrades"));
    Context::Box("UpgradePreview", BaseContext::Registered("PreviewUpgrades"));
    Context::Box("Tier", BaseContext::Registered("Tier" + TWK::League));
}

constexpr bool OnPhone =
#if defined(__ANDROID__)
    true;
#else
    false;
#endif
} // namespace

void CareerData::RefreshTweaks() {
    Run(Refresh::Looks);
    Run(Refresh::EventLibrary);
    Run(Refresh::Repairs);
    for (int* camera : {&TWK::PredictiveCamera, &TWK::PredictiveCameraMP2, &TWK::PredictiveCameraMP3,
                        &TWK::PredictiveCameraMP4})
        *camera = 0;
    FindRaceData(inst->Owner().InWorld());
    Context::Box("Goals", ContextBox::Get("Goals" + TWK::League).unboxed);
    Run(Refresh::Championship);
    TWK::MinionsAvailBusy = TWK::_MinionsAvail.AsString() + "/" + TWK::_MinionsBusy.AsString();
    Run(Refresh::Hints);
    FillBoxes();
    Run(Refresh::Tier);
    Run(Refresh::Upgrades);
    Run(Refresh::Events);
    Run(Refresh::Clothes);
    TWK::RunningOnMobile = OnPhone || TWK::ForceRunningOnMobile == 1;
}
