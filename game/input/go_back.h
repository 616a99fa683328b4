// What the back button of player 1 does: the handler that was enabled last has it.
#pragma once
#include "game/input/button_events.h"

class GoBack : public Component {
public:
    struct ControllerButtonAction {
        List<ControllerButtonEvents::VirtualButton> buttons; // from DPadLeft to RightStickDown
        Event actions;
        static void Describe(Type<ControllerButtonAction>& type);
    };
    Ref<GoBack> fallback; // asked next, whether it is enabled or not
    Event actions;        // of the back button itself
    List<ControllerButtonAction> otherButtonActions;

    static std::vector<Ref<GoBack>> stack; // the last one lies on top
    static std::uint64_t frameTriggered;

    static bool AnybodyListens(); // to the back button, in whatever way

    static void Describe(Type<GoBack>& type);
    void OnEnabled() override { stack.emplace_back(this); }
    void OnDisabled() override;
    void OnFrame() override;
    void CheckForButtonPresses();

private:
    bool Fires();
};
