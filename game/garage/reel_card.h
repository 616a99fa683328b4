// A card of a row in which one thing at a time is shown in detail: selecting it shows its thing. A press leads
// on to what can be done with that, and does nothing by itself: nobody pays for what he did not see. So does a
// step to the right from the last card of a row.
#pragma once
#include "engine/canvas/button.h"
#include "game/core/data/tweak.h"

class ReelCard : public Button {
public:
    std::string tweak; // a whole number: which one is shown
    int value = 0;     // when it is this card's
    Ref<Control> next; // selected by a press; may be absent

    void Click() override;
    bool Step(Vec2 direction) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    static void Describe(Type<ReelCard>& type);

private:
    IntTweak* shown = nullptr;
    bool lit = false;
};
