#include "game/ghosts/lap_rows.h"
#include "engine/canvas/graphic.h"
#include "engine/canvas/text.h"
#include "game/career/race_data.h"
#include "game/core/tools/search.h"

namespace {
const char* AgainstOwn(int time, int own) {
    return own == LB_Entry::None || time < own ? "gain" : time == own ? "gold" : "loss";
}

void WearTeam(Image& helmet, int team) {
    const auto library = RaceDataLibrary::inst;
    if (!library || team < 0)
        return;
    const TeamData& its = *library->tiers[static_cast<std::size_t>(team / 100)]
                               ->teamsInRace[static_cast<std::size_t>(team % 100)];
    helmet.colour = Tone(its.teamCol1);
    helmet.second = Tone(its.teamCol2);
}
} // namespace

void ShowLap(Object& row, const LB_Entry& lap, const LB_Entry& own) {
    const auto write = [&row](std::string_view name, const std::string& text) {
        if (const Ref<Text> label = MyExtensions::GetComponentInChild<Text>(row, std::string(name)))
            label->Set(text);
    };
    const bool mine = lap.id == own.id;
    write("Place", lap.position == LB_Entry::None ? "-" : std::to_string(lap.position));
    write("Who", lap.name);
    write("Time", lap.TimeString());
    if (const Ref<Image> face = MyExtensions::GetComponentInChild<Image>(row, "Face"))
        face->colour = Tone(mine ? "accent" : "paper");
    if (const Ref<Image> helmet = MyExtensions::GetComponentInChild<Image>(row, "Helmet"))
        WearTeam(*helmet, lap.team);
    constexpr std::pair<const char*, int LB_Entry::*> thirds[] = {
        {"Third 1", &LB_Entry::s1}, {"Third 2", &LB_Entry::s2}, {"Third 3", &LB_Entry::s3}};
    for (const auto& [name, time] : thirds)
        if (const Ref<Image> sign = MyExtensions::GetComponentInChild<Image>(row, name))
            sign->colour = Tone(mine ? "ink" : AgainstOwn(lap.*time, own.*time));
}

int ShowLaps(Object& table, const WorldEvent_HotLap& event, LBType view) {
    int laps = 0;
    for (std::size_t place = 0;; ++place) {
        const Ref<Object> row = table.Child("Lap " + std::to_string(place + 1));
        if (!row)
            return laps;
        const LB_Entry& lap = event.GetLBEntry(view, place);
        row->Switch(!lap.Blank());
        if (lap.Blank())
            continue;
        ShowLap(*row, lap, event.offlineEntry);
        ++laps;
    }
}
