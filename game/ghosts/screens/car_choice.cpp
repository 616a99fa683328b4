#include "game/ghosts/screens/car_choice.h"
#include "game/career/race_data.h"
#include "game/core/tools/collections.h"
#include "game/input/early_access.h"
#include "game/tweaks/career.h"

void ScreenHotLap::Describe(Type<ScreenHotLap>& type) {
    using Self = ScreenHotLap;
    type.field("cars", &Self::cars).field("leagues", &Self::leagues);
    type.field("team", &Self::team).field("driver", &Self::driver).field("era", &Self::era);
    type.operation("HandleNextDriver", &Self::HandleNextDriver);
    type.operation("HandlePreviousDriver", &Self::HandlePreviousDriver);
    type.operation("HandleNextTierUp", &Self::HandleNextTierUp);
    type.operation("HandleNextTierDown", &Self::HandleNextTierDown);
}

namespace {
constexpr int Rivals = 9; // the tenth team of a league is the player's

TeamData& TeamAt(int tier, int team) {
    return *RaceDataLibrary::inst->tiers[static_cast<std::size_t>(tier)]
                ->teamsInRace[static_cast<std::size_t>(team)];
}
} // namespace

TeamData& ScreenHotLap::PickNextTeamInTier(const TeamData& team, bool forward) {
    return TeamAt(team.tierIndex, MyExtensions::PosMod(team.teamIndex + (forward ? 1 : -1), Rivals));
}

TeamData& ScreenHotLap::PickNewTierAndTeam(TeamData& team, bool up) {
    const int tier = std::clamp(team.tierIndex + (up ? -1 : 1), EarlyAccessManager::topLeagueReady - 1, 4);
    return tier == team.tierIndex ? team : TeamAt(tier, 0);
}

TeamData& ScreenHotLap::Chosen() {
    return TeamAt(std::clamp<int>(TWK::LastHotLapTier, 0, 4),
                  std::clamp<int>(TWK::LastHotLapTeam, 0, Rivals - 1));
}

void ScreenHotLap::OnEnabled() {
    Choose(Chosen());
}

void ScreenHotLap::Choose(TeamData& now) {
    TWK::LastHotLapTier = now.tierIndex;
    TWK::LastHotLapTeam = now.teamIndex;
    if (const Ref<WorldEvent_HotLap_Config> config = CONT::HotLapConfig)
        config->playerTeamData = now;
    const auto league = static_cast<std::size_t>(now.tierIndex);
    for (std::size_t i = 0; i < cars.size(); ++i)
        cars[i]->Switch(i == league);
    for (std::size_t i = 0; i < leagues.size(); ++i)
        leagues[i]->Switch(i == league);
    if (league < cars.size())
        TeamData::Paint(*cars[league], now.livery);
    if (team)
        team->Set(now.teamName);
    const Ref<RacingDriver> who = now.LookUpDriver();
    if (driver && who)
        driver->Set(who->FullName());
    if (era && CONT::HotLapConfig)
        era->Set(CONT::HotLapConfig->Contextualise("DriverEra").Text());
}
