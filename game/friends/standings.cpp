// How a running series of friends stands.
#include "engine/scene/world.h"
#include "game/career/race_data.h"
#include "game/core/tools/search.h"
#include "game/events/multiplayer_event.h"
#include "game/friends/options.h"
#include "game/screens/rows.h"
#include "game/tweaks/friends.h"
#include "game/tweaks/settings.h"

void Screen_MultiplayerOptions::ShowStandings() {
    if (!standingsTable || !standingsEntry)
        return;
    MyExtensions::DestroyChildren(*standingsTable);
    WorldEvent_Multiplayer& event = *CONT::Multiplayer.Get();
    if (event.championshipProgress == 0)
        return;
    event.ChooseAIDrivers();
    const List<int> order = event.TeamIndicesSortedByPoints();
    const Ref<TeamData> leader = event.raceData->teamsInRace.at(static_cast<std::size_t>(order[0] >> 16));
    const Ref<RacingDriver> ahead = leader ? leader->LookUpDriver() : Ref<RacingDriver>();
    Context::Box("MPLeader", ahead ? Provider(ahead.Get()) : Provider());
    int place = 0;
    for (const int each : order) {
        const int slot = each >> 16, human = 9 - slot;
        const bool friends = human < event.humanDriverCount;
        if (!friends &&
            (event.aICars == 0 || !event.raceData->teamsInRace.at(static_cast<std::size_t>(slot))))
            continue;
        AddStanding(++place, slot, each & 0xffff);
    }
}

void Screen_MultiplayerOptions::AddStanding(int place, int slot, int points) {
    const WorldEvent_Multiplayer& event = *CONT::Multiplayer.Get();
    const Ref<TeamData> team = event.raceData->teamsInRace.at(static_cast<std::size_t>(slot));
    const Ref<RacingDriver> driver = team ? team->LookUpDriver() : Ref<RacingDriver>();
    Object& row = Owner().InWorld().Copy(*standingsEntry, *standingsTable);
    row.Switch(true);
    std::string name = driver ? driver->Contextualise("FullName").Text() : std::string();
    const int human = 9 - slot;
    const bool friends = human < event.humanDriverCount;
    ShowRowPart(row, "Friend", friends);
    if (friends) {
        const auto player =
            static_cast<std::size_t>(event.driverToPlayer.at(static_cast<std::size_t>(human)));
        name = event.driverTLA.at(player);
        if (const Ref<Image> sign = MyExtensions::GetComponentInChild<Image>(row, "Img_Driver")) {
            sign->sprite = TWK::ChampTLA == name ? champSprite : "player/" + std::to_string(player + 1);
            sign->colour = event.driverColours.at(player);
        }
    }
    SetRowText(row, "Text_Name", name);
    SetRowText(row, "Text_Points", std::to_string(points));
    SetRowText(row, "Text_PosA", std::to_string(place));
}
