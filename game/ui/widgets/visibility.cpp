#include "game/ui/widgets/visibility.h"
#include "engine/base/log.h"
#include "engine/input/input.h"
#include "game/core/data/tweaks.h"
#include "game/tweaks/race.h"
#include "game/tweaks/settings.h"

void SetGelDotVis::Pump() {
    if (rule.Bound())
        SetState(rule.Test());
}

void SetGelDotVis::SetState(bool state) {
    Owner().Switch(state);
}

void SetGelDotVis::Describe(Type<SetGelDotVis>& type) {
    type.base<Doodad>().field("condition", &SetGelDotVis::condition);
}

// ---- several lines ----

void SetGelDotVis_MultiAnd::Initialise() {
    evalLines.clear();
    for (const std::string& line : conditions)
        if (RuleLine rule(*this, line); rule.Bound())
            evalLines.push_back(std::move(rule));
}

bool SetGelDotVis_MultiAnd::PerformCheck(bool withoutLines) {
    if (evalLines.empty())
        return withoutLines;
    if (debugStop)
        Log(Level::Information, "Stopping...");
    return std::ranges::all_of(evalLines, [](RuleLine& line) { return line.Test(); });
}

void SetGelDotVis_MultiAnd::Pump() {
    Owner().Switch(PerformCheck(Owner().Switched()));
}

void SetGelDotVis_MultiAnd::Describe(Type<SetGelDotVis_MultiAnd>& type) {
    type.base<Doodad>().field("conditions", &SetGelDotVis_MultiAnd::conditions);
}

// ---- buttons ----

void SetButtonDotInteractible::SetState(bool state) {
    if (button->usable == state)
        return;
    button->usable = state;
    button->Refresh();
}

void SetButtonDotInteractible::Describe(Type<SetButtonDotInteractible>& type) {
    type.base<SetGelDotVis>().link("button", &SetButtonDotInteractible::button, Link::Here);
}

// ---- what the player holds ----

std::vector<Word> Words(SetGelDotVisByInputController::InputType) {
    return {{"controller", 0}, {"keyboard", 1}};
}

void SetGelDotVisByInputController::Initialise() {
    const bool wanted = TWK::ControllerHintsMode == static_cast<int>(showIfInput);
    Owner().Switch(wanted && !(forceHideIfMobile && TWK::RunningOnMobile == 1));
}

void SetGelDotVisByInputController::RefreshHintTwk() {
    TWK::ControllerHintsMode = 0;
#if !defined(__ANDROID__)
    if (Tweaks::inst && Tweaks::inst->Owner().InWorld().Use<Input>().Pads().empty())
        TWK::ControllerHintsMode = 1;
#endif
}

bool SetGelDotVisByInputController::UsingKeyboard() {
    return TWK::ControllerHintsMode == 1;
}

void SetGelDotVisByInputController::Describe(Type<SetGelDotVisByInputController>& type) {
    using Self = SetGelDotVisByInputController;
    type.base<Doodad>().field("showIfInput", &Self::showIfInput).field("ErrorTooltip", &Self::ErrorTooltip);
    type.field("forceHideIfMobile", &Self::forceHideIfMobile);
}
