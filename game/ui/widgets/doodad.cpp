#include "game/ui/widgets/doodad.h"
#include "engine/base/log.h"
#include "engine/scene/search.h"
#include "game/core/data/career.h"
#include "game/core/tools/errors.h"
#include <utility>

void Doodad::Describe(Type<Doodad>& type) {
    type.field("debugStop", &Doodad::debugStop).field("latePump", &Doodad::latePump);
}

// ---- collecting ----

namespace {
// The nearest pump above. One on the same object counts only when there is none above.
Ref<DoodadPump> OwnerOf(Object& object) {
    const Ref<Object> parent = object.Parent();
    const Ref<DoodadPump> above = parent ? InParents<DoodadPump>(*parent) : Ref<DoodadPump>();
    return above ? above : object.Get<DoodadPump>();
}
} // namespace

void DoodadPump::Prewarm() {
    if (initialised)
        return;
    contextPrep = Hard::CodedContext(prepContext);
    if (OwnerOf(Owner()).Get() != this)
        return; // the outermost pump collects for all
    Collect(Owner());
    initialised = true;
}

void DoodadPump::Collect(Object& top) {
    for (const Ref<Doodad>& doodad : top.GetAll<Doodad>(Among::All)) {
        if (std::exchange(doodad->held, true))
            continue;
        DoodadPump& owner = *OwnerOf(doodad->Owner());
        top.InWorld().Guard(*doodad, "initialised", [&] { doodad->Initialise(); });
        if (!std::exchange(owner.initialised, true))
            owner.contextPrep = Hard::CodedContext(owner.prepContext);
        (doodad->latePump ? owner.lateDoodads : owner.doodads).push_back(doodad);
    }
}

// ---- passes ----

void DoodadPump::Pass(List<Ref<Doodad>>& list) {
    std::erase_if(list, [](const Ref<Doodad>& doodad) { return !doodad; });
    if (contextPrep)
        contextPrep();
    for (std::size_t i = 0; i < list.size(); ++i) { // pumping may bring new ones
        Doodad& doodad = *list[i];
        try {
            doodad.Pump();
        } catch (...) {
            Log(Level::Error, "Pump Failure!");
            Log(Level::Error, "Exception in Doodad " + doodad.Owner().GetName().Text() + " (" +
                                  std::string(doodad.Info().name) + "): " + ErrorText());
            throw;
        }
    }
}

void DoodadPump::ForceUpdate() {
    Pass(doodads);
    Pass(lateDoodads);
}

void DoodadPump::OnCreated() {
    Prewarm();
    if (initialised)
        try {
            ForceUpdate();
        } catch (...) { // a scene that is still being made: the next frame tells
        }
}

void DoodadPump::Describe(Type<DoodadPump>& type) {
    type.field("prepContext", &DoodadPump::prepContext);
    type.operation("ForceUpdate", &DoodadPump::ForceUpdate);
}

void DoodadPrewarm::OnCreated() {
    for (const Ref<DoodadPump>& pump : Owner().GetAll<DoodadPump>(Among::All))
        pump->Prewarm();
}

// ---- when the input is known ----

void ForcePumpWhenInputKnown::OnEnabled() {
    CareerData::onInputMethodKnown.Add(*this, [this] { ForcePump(); });
}

void ForcePumpWhenInputKnown::OnDisabled() {
    CareerData::onInputMethodKnown.Remove(*this);
}

void ForcePumpWhenInputKnown::ForcePump() {
    Log(Level::Information, "ForcePumpWhenInputKnown.ForcePump() " + Owner().GetName().Text());
    Owner().Get<DoodadPump>()->ForceUpdate();
}
