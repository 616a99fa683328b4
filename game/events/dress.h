// What a car wears, whether it races or only stands there.
#pragma once
#include "game/core/data/context.h"

void WearLivery(Object& car, int livery); // that of a team

// The player's own car: its shell, a pattern in two colours, and the marks of his sponsors.
struct CarPaint {
    std::string shell;            // of those that art has for every era; empty: the one that all teams drive
    std::string pattern = "own0"; // of those that art has for every car
    Colour first, second;
    Provider sponsors; // answers "SponsorA" to "SponsorE": who has that place on the car; none: no marks
};
void PaintCar(Object& car, const CarPaint& paint);

// The driver of a car gets his own helmet, one of those that can be chosen for the player.
void WearHelmet(Object& car, int number, bool letters = false); // with those of a player among friends
