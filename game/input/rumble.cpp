#include "game/input/rumble.h"
#include "game/tweaks/race.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/settings.h"

void Rumble::Vibrate(PlayerInputWrapper::Player& player, const Clock& clock, float intensity, Side side) {
    constexpr float Pulse = 0.1f; // seconds
    const bool off =
        TWK::Rumble == 0 || TWK::RacePaused == 1 || clock.Scale() == 0 || TWK::RaceState != "Racing";
    // Player 1 may hold no pad just now.
    const bool elsewhere = player.id == 0 && (TWK::MouseControllerHide == 0 || TWK::P1KeyboardInput == 1);
    const float level = off || elsewhere ? 0 : intensity;
    for (const auto& [motor, one] : {std::pair(0, Side::Left), {1, Side::Right}})
        if (side == Side::All || side == one)
            player.SetVibration(motor, level, Pulse);
}

void Rumble::StopVibrate() {
    for (const auto& player : PlayerInputWrapper::Players())
        player->StopVibration();
}
