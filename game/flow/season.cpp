#include "game/flow/season.h"
#include "game/career/race_data.h"
#include "game/career/tier_context.h"
#include "game/career/trophy_cabinet.h"
#include "game/events/world_event.h"
#include "game/tweaks/career.h"
#include "game/tweaks/story.h"
#include "game/tweaks/twk.h"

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

// Who has not won the best league that he has reached meets weaker rivals in the next season.
void EndSeason() {
    constexpr float Weaker[] = {1, 0.8f, 0.7f, 0.6f, 0.5f, 0.4f}; // by the number of the league
    TierContext& tier = *CONT::Tier.Get();
    const int league = TWK::LeagueNumber;
    const bool best = league == TWK::MaxLeagueUnlocked;
    TrophyCabinet::Award("FinishSeason");
    if (tier.CanPromoteToNextLeague() <= 0) {
        BeginSeasonAnew();
        if (best)
            tier.rivalProgress *= Weaker[std::clamp(league, 1, 5)];
        TWK::SeasonOutcome = "NO WIN";
        return;
    }
    if (league == 1) {
        TrophyCabinet::Award("WinF1");
        TWK::WonF1 = 1;
    }
    tier.MemorialiseWinningCar();
    if (best)
        return;
    BeginSeasonAnew();
    TWK::SeasonOutcome = "REPEAT WIN";
}
