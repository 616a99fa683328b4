#include "game/input/players.h"
#include "game/tweaks/settings.h"

const std::array<std::unique_ptr<PlayerInputWrapper::Player>, 4>& PlayerInputWrapper::Players() {
    static const std::array<std::unique_ptr<Player>, 4> players{
        std::make_unique<MappedPlayer>(0), std::make_unique<MappedPlayer>(1),
        std::make_unique<MappedPlayer>(2), std::make_unique<MappedPlayer>(3)};
    return players;
}

void PlayerInputWrapper::Describe(Type<PlayerInputWrapper>& type) {
    type.order(-100); // before whoever reads
}

void PlayerInputWrapper::OnFrame() {
    for (const auto& player : Players())
        player->Refresh(Owner().InWorld().Use<Input>());
}

void PlayerInputWrapper::MappedPlayer::Refresh(Input& input) {
    if (player)
        return;
    player = input.Player(id);
    player->padAdded = [this](int) {
        SelectMaps(!blocked);
        if (keyboardBlocked) // a new pad is no reason to wake it
            player->SwitchMaps(DeviceKind::Keyboard, false);
    };
}

namespace {
const Name Layouts[] = {Name("Default"), Name("Swapped"), Name("Buttons")}; // by ControllerConfigType

int LayoutOf(int player) {
    const int choices[] = {TWK::P1ControllerConfig, TWK::P2ControllerConfig, TWK::P3ControllerConfig,
                           TWK::P4ControllerConfig};
    return TWK::SwappedControls == 1 ? 1 : std::clamp(choices[player], 0, 2);
}
} // namespace

// The layout is looked at only here: a change of the setting counts from the next pad, block or release on.
void PlayerInputWrapper::MappedPlayer::SelectMaps(bool on) {
    if (!player)
        return;
    player->SwitchMaps(on);
    if (!on)
        return;
    for (int layout = 0; layout < 3; ++layout)
        player->SwitchMaps(Name("Default"), Layouts[layout], layout == LayoutOf(id));
}

void PlayerInputWrapper::MappedPlayer::Block(bool block) {
    blocked = block;
    SelectMaps(!block);
}

void PlayerInputWrapper::MappedPlayer::BlockKeyboard(bool block) {
    keyboardBlocked = block;
    if (player && !blocked)
        player->SwitchMaps(DeviceKind::Keyboard, !block);
}

void PlayerInputWrapper::MappedPlayer::SetVibration(int motor, float level, float seconds) {
    if (player)
        player->Shake(motor, level, seconds);
}

void PlayerInputWrapper::MappedPlayer::StopVibration() {
    if (player)
        player->StopShaking();
}
