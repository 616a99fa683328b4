#include "game/input/triggers.h"
#include "game/core/data/tweaks.h"
#include "game/tweaks/story.h"

std::uint64_t InputTrigger::frameTriggered = 0;

void InputTrigger::Describe(Type<InputTrigger>& type) {
    type.field("buttonName", &InputTrigger::buttonName).field("actions", &InputTrigger::actions);
}

void InputTrigger::OnFrame() {
    const Clock& clock = Owner().InWorld().clock;
    if (clock.Scale() == 0 || !PlayerInputWrapper::GetPlayer(0).GetButtonDown(buttonName))
        return;
    frameTriggered = clock.Frame();
    actions.Fire();
}

void ControllerButtonSetTweak::Describe(Type<ControllerButtonSetTweak>& type) {
    using Self = ControllerButtonSetTweak;
    type.field("buttonName", &Self::buttonName).field("tweakValue", &Self::tweakValue);
    type.field("triggerEvent", &Self::triggerEvent).field("doLate", &Self::doLate);
}

void ControllerButtonSetTweak::OnFrame() {
    if (!PlayerInputWrapper::GetPlayer(0).GetButtonDown(buttonName))
        return;
    if (doLate)
        triggered = true;
    else
        Apply();
}

void ControllerButtonSetTweak::OnLate() {
    if (std::exchange(triggered, false))
        Apply();
}

void ControllerButtonSetTweak::Apply() {
    if (!tweakValue.empty())
        Tweaks::Set(tweakValue);
    triggerEvent.Fire();
}

NoInput::NoInput() {
    TWK::BlockInput = 1;
}

NoInput::~NoInput() {
    TWK::BlockInput = 0;
}

void InputBlocker::Describe(Type<InputBlocker>& type) {
    type.field("playerId", &InputBlocker::playerId);
}

// Releasing a player wakes the keyboard too, so the keyboard's own switch is applied once more after it.
// The player may still be blocked since the scene before.
void InputBlocker::OnEnabled() {
    const PlayerInputWrapper::Player& player = PlayerInputWrapper::GetPlayer(playerId);
    blocked = player.blocked;
    keyboardMapDisabled = player.keyboardBlocked;
}

void InputBlocker::OnFrame() {
    PlayerInputWrapper::Player& player = PlayerInputWrapper::GetPlayer(playerId);
    if (blocked != TWK::BlockInput) {
        blocked = TWK::BlockInput;
        player.Block(blocked == 1);
        if (blocked == 0)
            keyboardMapDisabled = 1 - TWK::DisableKeyboardMap;
    }
    if (keyboardMapDisabled != TWK::DisableKeyboardMap) {
        keyboardMapDisabled = TWK::DisableKeyboardMap;
        player.BlockKeyboard(keyboardMapDisabled == 1);
    }
}

void HideShow::Describe(Type<HideShow>& type) {
    type.field("key", &HideShow::key);
}

void HideShow::OnStep() {
    if (!Owner().InWorld().Use<Input>().KeyWentDown(KeyNumber(key)))
        return;
    for (const std::string_view what : {"Shape", "Canvas"})
        for (const auto& component : Owner().Components())
            if (component->Info().name == what)
                component->Switch(!component->On());
}
