#include "game/garage/reel_card.h"
#include "engine/base/fault.h"
#include "engine/canvas/hand.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/tweaks/twk.h"

void ReelCard::Describe(Type<ReelCard>& type) {
    type.field("tweak", &ReelCard::tweak).field("value", &ReelCard::value).field("next", &ReelCard::next);
    type.operation("Press", &ReelCard::Press);
}

void ReelCard::OnCreated() {
    control = Owner().Get<Control>();
    shown = dynamic_cast<IntTweak*>(TWK::Get().Find(tweak));
    if (!shown)
        throw Fault("there is no number '" + tweak + "'");
}

void ReelCard::OnFrame() {
    const bool now = control && control->SelectedBy(0);
    if (now && !lit)
        shown->value = value;
    lit = now;
    if (control)
        control->Choose(shown->value == value);
}

void ReelCard::Press() {
    shown->value = value;
    if (!next)
        return;
    if (next->CanBeSelected())
        Owner().InWorld().Use<Screen>().HandOf(0).Select(next.Get());
    else
        Hullabaloo::AutoPlay("Error");
}
