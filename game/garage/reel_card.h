// A card of a row in which one thing at a time is shown in detail: selecting it shows its thing. A press
// counts only when that has been there long enough to be read: nobody pays for what he did not see.
#pragma once
#include "engine/canvas/control.h"
#include "game/core/data/tweak.h"

class ReelCard : public Component {
public:
    std::string tweak; // a whole number: which one is shown
    int value = 0;     // when it is this card's
    Event onPress;

    void Press();
    void OnCreated() override;
    void OnEnabled() override { since = -1; }
    void OnFrame() override;
    static void Describe(Type<ReelCard>& type);

private:
    double Now() const; // real seconds
    Ref<Control> control;
    IntTweak* shown = nullptr;
    bool lit = false;
    double since = -1; // when it was shown or pressed last; below 0: another one is shown
};
