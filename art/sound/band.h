// Plays a song, a bar at a time.
#pragma once
#include "art/sound/composer.h"

namespace synth {
std::unique_ptr<Piece> Perform(const Song& song, std::uint32_t seed);
std::unique_ptr<Piece> Perform(const Song& song); // another evening each time
}
