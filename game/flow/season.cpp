#include "game/flow/season.h"
#include "game/career/race_data.h"
#include "game/career/tier_context.h"
#include "game/events/library.h"

bool SeasonIsOver() {
    const Ref<WorldEvent> event = CONT::WorldEvent;
    const Ref<TierContext> tier = CONT::Tier;
    return event && event->raceType == "NormalRace" && tier && tier->seasonProgress > 0 &&
           tier->SeasonProgressWrap() == 0;
}

bool SeasonIsWon() {
    return CONT::Tier && CONT::Tier->CanPromoteToNextLeague() > 0 &&
           TWK::LeagueNumber == TWK::MaxLeagueUnlocked;
}

bool SeasonIsRepeated() {
    return TWK::WonF1 == 1 ||
           (CONT::Tier && CONT::Tier->CurrentSeason() >= 2 && TWK::MaxLeagueUnlocked < TWK::LeagueNumber);
}

void BeginSeasonAnew() {
    if (TWK::RaceData)
        TWK::RaceData->ResetSeason(false);
}

Ref<WorldEvent> NextGrandPrix() {
    const Ref<WorldEventsLibrary> library = WorldEventsLibrary::Inst;
    if (library && CONT::Tier)
        for (const std::string& key : library->gpEventsPerTier[TWK::League]) {
            const Ref<WorldEvent> event = WorldEventsLibrary::GetWorldEvent(key);
            if (event && event->minSeasonProgress == CONT::Tier->SeasonProgressWrap())
                return event;
        }
    return {};
}
