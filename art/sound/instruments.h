// The people of the band: each instrument plays a note, each drum a stroke.
#pragma once
#include "art/sound/kit.h"

namespace synth {
struct Key {
    float hertz, seconds; // until the finger lifts
    float force;          // 0 to 1
    float from;           // pitch that a lead slides in from, 0 for none
};

struct Instrument {
    std::string_view name;
    float place; // brings it to its usual place in the mix, so that volume 1 in a song is a good start
    Wave (*play)(const Key& key, Dice& dice);
};

struct Drum {
    std::string_view name;
    float place;
    Wave (*strike)(Dice& dice);
};

const Instrument* FindInstrument(std::string_view name); // null: there is none
const Drum* FindDrum(std::string_view name);
}
