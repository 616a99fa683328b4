#include "game/events/calendar.h"
#include "game/career/tier_context.h"
#include "game/events/library.h"
#include "game/tweaks/career.h"
#include "game/tweaks/story.h"

std::vector<Ref<WorldEvent_GP>> SeasonRounds() {
    std::vector<Ref<WorldEvent_GP>> rounds;
    if (const Ref<WorldEventsLibrary> library = WorldEventsLibrary::Inst)
        for (const std::string& key : library->gpEventsPerTier[TWK::League])
            if (const auto race = WorldEventsLibrary::GetWorldEvent(key).As<WorldEvent_GP>())
                rounds.push_back(race);
    std::ranges::stable_sort(rounds, {}, [](const auto& race) { return race->minSeasonProgress; });
    return rounds;
}

Ref<WorldEvent_GP> NextGrandPrix() {
    for (const Ref<WorldEvent_GP>& race : SeasonRounds())
        if (!race->RacedThisSeason())
            return race;
    return {};
}

int NextRound() {
    const Ref<WorldEvent_GP> next = NextGrandPrix();
    return next ? next->minSeasonProgress : 0;
}

bool OrderIsFree() {
    const Ref<TierContext> league = CONT::Tier;
    return league && league->seasonProgress >= league->seasonLength &&
           (TWK::LeagueNumber != TWK::MaxLeagueUnlocked || TWK::WonF1 != 0);
}
