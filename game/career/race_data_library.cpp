// All leagues together, and what follows from their state after each load and save.
#include "game/career/cast_list.h"
#include "game/career/race_data.h"
#include "game/career/tier_context.h"
#include "game/core/data/career.h"
#include "game/core/data/cont.h"
#include "game/events/upgrade_tree.h"
#include "game/tweaks/career.h"
#include "game/tweaks/story.h"

void RaceDataLibrary::Describe(Type<RaceDataLibrary>& type) {
    type.field("tiers", &RaceDataLibrary::tiers);
}

void RaceDataLibrary::OnCreated() {
    inst = this;
    for (std::size_t tier = 0; tier < tiers.size(); ++tier)
        for (std::size_t i = 0; i < tiers[tier]->teamsInRace.size(); ++i) {
            tiers[tier]->teamsInRace[i]->teamIndex = static_cast<int>(i);
            tiers[tier]->teamsInRace[i]->tierIndex = static_cast<int>(tier);
        }
    CareerData::refresh[Refresh::Repairs].Add(*this, [] { RepairProgress(); });
    CareerData::refresh[Refresh::Championship].Add(*this, [] { RefreshChampionship(); });
    CareerData::refresh[Refresh::Tier].Add(*this, [] { RefreshTier(); });
}

// What older saves left empty or wrong.
void RaceDataLibrary::RepairProgress() {
    for (int league = 1; league <= 5; ++league)
        if (const Ref<TierContext> tier = CONT::OtherTier(league)) {
            if (tier->installedBodyShell == 0)
                tier->installedBodyShell = FirstBodyShell(league);
            tier->FixBrokenProgress(league);
        }
    if (TWK::WonF1 > 0 && CastList::inst)
        for (const Ref<RacingDriver>& driver : CastList::inst->drivers)
            driver->unlockedHeadToHead = true;
}

// The player's team is the last of each grid.
void RaceDataLibrary::RefreshChampionship() {
    const Ref<RaceData> grid = TWK::RaceData;
    if (!grid)
        return;
    const Ref<TeamData> team = grid->PlayerTeam();
    TWK::PlayerTeamData = team;
    grid->CalculateChampOrder();
    if (!team)
        return;
    const Ref<CastList> cast = CastList::inst;
    if (cast && cast->thePlayer)
        cast->thePlayer->teamData = team;
    BaseContext::registry.insert_or_assign("PlayerTeam", team.Get());
    Context::Box("PlayerTeam", team.Get());
    const Ref<TierContext> tier = CONT::OtherTier(TWK::League);
    const bool begun = tier && tier->SeasonProgressWrap() > 0;
    const int place = team->champStanding;
    TWK::TeamChampPos =
        !begun ? "-"
               : std::to_string(place) + (team->driver ? team->driver->Ordinal("STANDINGS", place) : "");
}

void RaceDataLibrary::RefreshTier() {
    const Ref<TierContext> tier = CONT::Tier;
    if (!tier)
        return;
    if (tier->rivalProgress > 1 || tier->rivalProgress < 0)
        tier->rivalProgress = 0.5f;
    TWK::SeasonProgressFrac = tier->rivalProgress;
    TWK::SeasonProgress =
        std::to_string(tier->SeasonProgressWrap()) + "/" + std::to_string(tier->seasonLength);
}
