#include "game/career/all_rivals.h"
#include "game/career/race_data.h"
#include "game/tweaks/career.h"

void AllRivals::ContextSet(std::string_view key, const Value& value) {
    constexpr std::size_t Count = 9; // the player's team is the last
    for (std::size_t place = 0; place < Count; ++place)
        TWK::RaceData->teamsInRace[place]->driver->ContextSet(key, value);
}
