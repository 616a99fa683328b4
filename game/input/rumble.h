// Shakes the pads of those who drive.
#pragma once
#include "game/input/players.h"

class Rumble {
public:
    enum class Side { All, Left, Right };

    // A pulse of a tenth of a second; who wants more of it sends one in every frame or step. `intensity` is 0
    // to 1.
    static void Vibrate(PlayerInputWrapper::Player& player, const Clock& clock, float intensity, Side side);
    // For a car: its driver's pad.
    template <class Vehicle> static void Vibrate(const Vehicle& vehicle, float intensity, Side side) {
        Vibrate(*vehicle.racingContext->player, vehicle.Owner().InWorld().clock, intensity, side);
    }
    static void StopVibrate(); // everybody's
};
