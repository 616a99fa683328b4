#include "game/garage/reel_card.h"
#include "engine/base/fault.h"
#include "engine/canvas/hand.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/tweaks/twk.h"

void ReelCard::Describe(Type<ReelCard>& type) {
    type.base<Button>().field("tweak", &ReelCard::tweak);
    type.field("value", &ReelCard::value).field("next", &ReelCard::next);
}

void ReelCard::OnCreated() {
    shown = dynamic_cast<IntTweak*>(TWK::Get().Find(tweak));
    if (!shown)
        throw Fault("there is no number '" + tweak + "'");
}

// Who comes back to a card is shown its thing, too.
void ReelCard::OnEnabled() {
    Button::OnEnabled();
    lit = false;
}

void ReelCard::OnFrame() {
    const bool now = SelectedBy(0);
    if (now && !lit)
        shown->value = value;
    lit = now;
    Choose(shown->value == value);
}

void ReelCard::Click() {
    Button::Click();
    shown->value = value;
    if (!next)
        return;
    if (next->CanBeSelected())
        Owner().InWorld().Use<Screen>().HandOf(0).Select(next.Get());
    else
        Hullabaloo::AutoPlay("Error");
}

// Tabs above the row may lie nearer, but it is the card's own thing that he sees on the right.
bool ReelCard::Step(Vec2 direction) {
    if (direction.x <= 0 || !next)
        return false;
    Screen& screen = Owner().InWorld().Use<Screen>();
    const Control* beside = screen.Next(*this, direction, 0);
    if (beside && beside->Owner().Parent() == Owner().Parent())
        return false;
    if (next->CanBeSelected())
        screen.HandOf(0).Select(next.Get());
    return true;
}
