#include "game/flow/enter.h"
#include "game/car/route/waypoint.h"
#include "game/career/perk_registry.h"
#include "game/career/tier_context.h"
#include "game/core/data/career.h"
#include "game/core/flow/ready.h"
#include "game/events/multiplayer_event.h"
#include "game/events/track_data.h"
#include "game/events/upgrade_tree.h"
#include "game/flow/gift_shop.h"
#include "game/flow/news.h"
#include "game/flow/overlays.h"
#include "game/flow/pre_race.h"
#include "game/flow/race.h"
#include "game/flow/side_menus.h"
#include "game/flow/slots.h"
#include "game/flow/title.h"
#include "game/presentation/finish_photo.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/tweaks/career.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/race.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/settings.h"
#include "game/tweaks/story.h"
#include "game/tweaks/twk.h"
#include "game/ui/widgets/picture_feeds.h"

FlowStep EnterFlow::EnterTitle() {
    return Step<F_Title>();
}

FlowStep EnterFlow::EnterProfile() {
    return Step<F_SaveSlotSelect>();
}

// ---- to a race ----

namespace {
void RefreshUpgrades() {
    if (UpgradeTree::inst)
        UpgradeTree::inst->RefreshTweaks();
}

// The scene has the name of the track.
FlowStep ToTrack(SegueOptions options) {
    TWK::IsRestart = 0;
    const Ref<TrackData> track = CONT::ActiveTrackData;
    return Step<F_BeginRaceSegue>()->Scene(track ? track->name : TWK::ActiveTrack, options);
}
} // namespace

FlowStep EnterFlow::EnterRace(FlowStep from) {
    constexpr float WornOut = 40, ShareOnTheWayIn = 0.25f; // the rest wears on the way out
    RefreshUpgrades();
    TierContext& tier = *CONT::Tier.Get();
    if (const Ref<WorldEvent> event = CONT::WorldEvent; !event || event->OfALeague()) { // else nothing wears
        if (tier.reliability < WornOut)
            return Step<F_LastChanceRepair>(std::move(from));
        tier.reliability =
            std::max(tier.minReliability, tier.reliability - ShareOnTheWayIn * tier.reliabilityDecay);
    }
    CareerData::Save("");
    return EnterRaceScene();
}

FlowStep EnterFlow::EnterRaceScene() {
    Waypoint::Forget();
    TWK::TrophiesToPerk = 5;
    const Ref<WorldEvent> event = CONT::WorldEvent;
    TrackDataLibrary::SetActiveTrack(event->trackName);
    WorldEventsLibrary::SetStarted(event);
    Hullabaloo::DampGame(0, 0.1f);
    ReadySteady::Reset("R_");
    const bool friends = CONT::Multiplayer && CONT::Multiplayer.Get() == event;
    return ToTrack({.forceMP = friends, .waitToContinue = true, .showControls = true});
}

namespace {
struct QuickWeather {
    std::string_view choice;
    int rainChance;
    float rainRate;
};
constexpr QuickWeather Weathers[] = {{"[QR_WEATHER_SUN]", 0, 0}, {"[QR_WEATHER_RAIN]", 100, 1}};
} // namespace

FlowStep EnterFlow::QuickRace() {
    RefreshUpgrades();
    if (const Ref<WorldEvent> event = CONT::WorldEvent; event && event->raceType == "QuickRace")
        return EnterRaceScene(); // it brought its own weather
    TrackDataLibrary::SetActiveTrack(TWK::ActiveTrack);
    for (const QuickWeather& weather : Weathers)
        if (TWK::QR_Weather == weather.choice) {
            TWK::RainChanceEarly = TWK::RainChanceMid = TWK::RainChanceLate = weather.rainChance;
            TWK::StartingRainRate = weather.rainRate;
        }
    TWK::RaceTyres = TWK::StartingRainRate <= 0.5f ? "Soft_Wheels" : "Wet_Wheels";
    ReadySteady::Reset("R_");
    return ToTrack({});
}

FlowStep EnterFlow::PrototypeMultiplayerRace() {
    WorldEvent_Multiplayer& event = *CONT::Multiplayer.Get();
    event.MakeCurrent(false);
    Perks::PerkRegistry::ApplyChampionshipPerks();
    event.ChooseAIDrivers();
    if (TWK::MPPersistentDamage == 0 || !event.enableDamage)
        event.ResetWearAndDamage();
    return EnterRaceScene();
}

// ---- and back ----

FlowStep EnterFlow::QuitRaceEarly() {
    TWK::ChallengeEventOver = 1;
    const Ref<WorldEvent> event = CONT::WorldEvent;
    const std::string type = event ? event->raceType : "";
    if (type == "HotLap" || type == "PracticeRace" || type == "QuickRace")
        return Step<F_HotLapEndSegue>()->Scene(MasterSceneIndex::MainUIScene);
    if (type == "Multiplayer")
        return Step<F_MultiplayerEnd_Segue>(false)->Scene(MasterSceneIndex::MainUIScene);
    return Step<F_PostRaceSegue>()->Scene(MasterSceneIndex::MainUIScene);
}

FlowStep EnterFlow::ReturnToUIAfterCompletingRace() {
    constexpr const char* NewsOfEra[] = {"", // by the number of the league
                                         "MRC_UI_News_20s",
                                         "MRC_UI_News_10s",
                                         "MRC_UI_News_00s",
                                         "MRC_UI_News_90s",
                                         "MRC_UI_News_80s"};
    const int league = TWK::LeagueNumber;
    if (TWK::HeadlineNewsTitle.empty() || !F_HeadlineNews_Segue::Prep() || league < 1 || league > 5)
        return Step<F_ExitThroughGiftShop_Segue>()->Scene(MasterSceneIndex::MainUIScene);
    FeedPersistentSnap::persistentSnap = FinishLinePhoto::snapRenderTexture;
    return Step<F_HeadlineNews_Segue>()->Scene(NewsOfEra[league]);
}

FlowStep EnterFlow::HeaderButtons(FlowStep from, const Packet& pack) {
    if (pack.name == "GoToMenu_Screen_Settings")
        return Step<F_Settings>(std::move(from));
    if (pack.name == "GoToMenu_Screen_Player_Details")
        return Step<F_PlayerDetails>(std::move(from));
    if (pack.name == "GoToMenu_Screen_Trophy_Totals")
        return Step<F_TrophyTotalsScreen>(std::move(from));
    if (pack.name == "GoToMenu_Screen_Season_Leaderboard")
        return Step<F_ViewSeasonLeaderboard>(std::move(from));
    return nullptr;
}
