#include "game/input/go_back.h"
#include <algorithm>

std::vector<Ref<GoBack>> GoBack::stack;
std::uint64_t GoBack::frameTriggered = 0;

void GoBack::ControllerButtonAction::Describe(Type<ControllerButtonAction>& type) {
    type.field("buttons", &ControllerButtonAction::buttons)
        .field("actions", &ControllerButtonAction::actions);
}

void GoBack::Describe(Type<GoBack>& type) {
    type.field("fallback", &GoBack::fallback).field("actions", &GoBack::actions);
    type.field("otherButtonActions", &GoBack::otherButtonActions);
}

bool GoBack::AnybodyListens() {
    return keyIsAwaited || consoleOnScreen || !stack.empty() || !ControllerButtonEvents::stack[0].empty();
}

void GoBack::OnDisabled() {
    std::erase_if(stack, [this](const auto& handler) { return !handler || handler.Get() == this; });
}

void GoBack::OnFrame() {
    if (stack.back().Get() == this && frameTriggered != Owner().InWorld().clock.Frame() && !consoleOnScreen &&
        !keyIsAwaited)
        CheckForButtonPresses();
}

// Handlers may name each other as fallback; each is asked once.
void GoBack::CheckForButtonPresses() {
    std::vector<const GoBack*> asked;
    for (GoBack* next = this; next && std::ranges::find(asked, next) == asked.end();
         next = next->fallback.Get()) {
        if (next->Fires())
            return;
        asked.push_back(next);
    }
}

bool GoBack::Fires() {
    const PlayerInputWrapper::Player& player = PlayerInputWrapper::GetPlayer(0);
    const auto fire = [this](const Event& what) {
        frameTriggered = Owner().InWorld().clock.Frame();
        what.Fire();
        return true;
    };
    static const Action back = "UI Back";
    if (player.GetButtonDown(back))
        return fire(actions);
    for (const ControllerButtonAction& entry : otherButtonActions)
        for (const auto button : entry.buttons)
            if (player.GetButtonDown(ActionOf(button)))
                return fire(entry.actions);
    return false;
}
