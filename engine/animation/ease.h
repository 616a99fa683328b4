// How a movement speeds up and slows down.
#pragma once
#include "engine/base/values.h"

enum class Ease {
    Out,
    Back,
    In,
    Even,
    Jump
}; // arrives softly, overshoots a little, leaves softly, neither; all at the end
std::vector<Word> Words(Ease);
float Eased(Ease ease, float share); // of the time to the way
