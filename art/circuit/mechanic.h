// Who works in the pits: in a suit with his team's colour, with shoulders, gloves and a helmet or a cap.
#pragma once
#include "art/circuit/pen.h"

namespace art {
enum class Stance { Waits, Carries, Kneels, HoldsUp, Points, Cheers };
// Metres; looks along z of the pen. helmet: its colour; 0 for a face under a cap with a headset.
void DrawMechanic(Pen pen, Stance stance, int suit, int stripe, int skin, int helmet);
// A tube from one place to another, perhaps thinner at its end.
void DrawTube(Pen pen, Vec3 from, Vec3 to, float thick, float thin, int colour);
} // namespace art
