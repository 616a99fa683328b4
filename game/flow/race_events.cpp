#include "game/flow/race_events.h"
#include "engine/base/log.h"
#include "game/career/perk_registry.h"
#include "game/career/tier_context.h"
#include "game/career/trophy_cabinet.h"
#include "game/core/data/career.h"
#include "game/core/data/cont.h"
#include "game/events/world_event.h"
#include "game/flow/enter.h"
#include "game/flow/garage.h"
#include "game/flow/hub.h"
#include "game/flow/pre_race.h"
#include "game/flow/promotion.h"
#include "game/flow/season.h"
#include "game/tweaks/twk.h"

F_RaceEventsScreen::F_RaceEventsScreen(FlowStep returnTo, bool /*showPromotionAnim*/)
    : F_Screen(std::move(returnTo), "Screen_Race_Events") {
    TierContext& tier = *CONT::Tier.Get();
    if (tier.SeasonProgressWrap() == 0 && tier.displayedSeason < tier.CurrentSeason())
        TWK::GlobeSelectedLoc = 0;
    TWK::IsRepeatSeason = SeasonIsRepeated();
    if (tier.CurrentSeason() > 1 || TWK::MaxLeagueUnlocked <= 4)
        TrophyCabinet::Award("FinishSeason");
    TWK::FtueHintsEnabled = 0;
    TWK::HasStartedACareer = 1;
    CareerData::Save(""); // refreshes what follows from it
    tier.displayedProgress = tier.seasonProgress;
    tier.displayedSeason = tier.CurrentSeason();
    TWK::FtueHintsEnabled = 1;
    Perks::PerkRegistry::ApplyCareerPerks();
}

// Where there is nothing to choose from, the season's next race it is.
FlowStep F_RaceEventsScreen::Pump() {
    if (There())
        return Self();
    const Ref<WorldEvent> next = NextGrandPrix();
    if (!next)
        return EnterFlow::QuickRace();
    next->MakeCurrent(true);
    return Step<F_PreRaceConfirm>(Self());
}

FlowStep F_RaceEventsScreen::Message(const Packet& pack) {
    FlowStep next = Self();
    if (pack.name == "GoToMenu_Screen_PreRace_Upgrades")
        next = Step<F_UpgradeHub>(Self());
    else if (pack.name == "GoToMenu_Dialog_Promotion")
        next = Step<F_ShowPromotion>();
    else if (pack.name == "Continue" && CONT::WorldEvent)
        next = Step<F_PreRaceConfirm>(Self());
    else
        next = F_Screen::Message(pack);
    if (next.get() != this)
        TWK::HintsActive = TWK::BlockInput = 0; // a flight ends with the step
    return next;
}

FlowStep F_RaceEventsScreen::Leave() {
    return Step<F_GameModeInCareer>();
}

FlowStep F_RaceEventsScreen::Resume(const Packet&) {
    Log(Level::Information, "F_RaceEventsScreen RESUME");
    if (!There())
        return Leave();
    return Self();
}
