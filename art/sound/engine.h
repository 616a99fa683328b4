// Racing engines, one for each era: loops at several revs, with and without throttle, that swing together;
// and revving in the pits.
#pragma once
#include "art/sound/kit.h"

namespace synth {
struct EngineKind {
    struct Bang {
        float angle; // degrees of crank, 0 to 720: one cycle is two turns
        int bank;    // which of two exhausts
    };
    std::string_view era;
    std::vector<Bang> order;
    float unit;          // revs a minute in one unit of the game, see below
    float rise;          // degrees of crank until the exhaust pressure peaks; less is brighter
    float pipe, hot;     // metres from valve to open end; speed of sound in it, m/s
    float ring;          // share that the open end throws back, 0 to 0.9
    float muffle;        // Hz above which walls and air take the sound away
    float uneven;        // by how much one burn differs from the next, 0 to 0.3
    float rasp;          // how hard the exhaust is overdriven at full throttle
    float intake, inlet; // loudness of the intake; length of its pipes in metres
    float body;          // power of the block's hum, as a share of what exhaust and intake have
    float half, more; // its tones at half and one and a half times the crank's turns; at these themselves 1
};

// The game counts an engine's sound in units of its own, up to 7000. A loop keeps its pitch at its own
// number.
constexpr int EngineSteps[] = {800, 1100, 1500, 2000, 2800, 3800, 5200, 7000};

enum class Distance { Near, Far };
const std::vector<EngineKind>& EngineKinds(); // the oldest first
Wave EngineLoop(const EngineKind& kind, Distance distance, int step, bool throttle);
constexpr float EngineLoopSeconds = 1.2f; // about; a whole number of cycles

Wave EngineRev(Dice& dice, float seconds); // three stabs of the throttle
}
