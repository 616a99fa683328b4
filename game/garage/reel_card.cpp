#include "game/garage/reel_card.h"
#include "engine/base/fault.h"
#include "engine/scene/world.h"
#include "game/tweaks/twk.h"

void ReelCard::Describe(Type<ReelCard>& type) {
    type.field("tweak", &ReelCard::tweak)
        .field("value", &ReelCard::value)
        .field("onPress", &ReelCard::onPress);
    type.operation("Press", &ReelCard::Press);
}

void ReelCard::OnCreated() {
    control = Owner().Get<Control>();
    shown = dynamic_cast<IntTweak*>(TWK::Get().Find(tweak));
    if (!shown)
        throw Fault("there is no number '" + tweak + "'");
}

double ReelCard::Now() const {
    return Owner().InWorld().clock.RealTime();
}

void ReelCard::OnFrame() {
    const bool now = control && control->SelectedBy(0);
    if (now && !lit)
        shown->value = value;
    lit = now;
    const bool here = shown->value == value;
    if (here && since < 0)
        since = Now();
    else if (!here)
        since = -1;
    if (control)
        control->Choose(here);
}

void ReelCard::Press() {
    constexpr double ToRead = 0.3;
    const bool read = since >= 0 && Now() - since >= ToRead;
    shown->value = value;
    since = Now();
    if (read)
        onPress.Fire();
}
