// The press that leads on from a picture to the next.
#pragma once
#include "engine/routine/waits.h"
#include "game/input/players.h"

class World;

bool PressedToGoOn(World& world, int player = 0); // in this frame, on any of his devices
bool TouchesScreen(World& world);

// Who has seen enough presses on.
Routine SecondsOrPress(World* world, double seconds);
// Ends in a frame in which player 1 presses nothing, so that one press does not lead on twice. Takes a frame
// at least.
Routine LetGo(World* world);
