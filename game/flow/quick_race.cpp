#include "game/flow/quick_race.h"
#include "engine/scene/search.h"
#include "engine/scene/world.h"
#include "game/career/race_data.h"
#include "game/events/track_data.h"
#include "game/flow/enter.h"
#include "game/flow/hub.h"
#include "game/ghosts/hot_lap_event.h"
#include "game/screens/quick_race.h"
#include "game/screens/race_events.h"
#include "game/tweaks/career.h"
#include "game/tweaks/race.h"

F_QuickRaceConfig::F_QuickRaceConfig(FlowStep returnTo)
    : F_Screen(std::move(returnTo), "Screen_QuickRace_Roster"), before(CONT::WorldEvent) {
    if (screen)
        config = Below<QuickRaceConfig>(*screen);
    if (!config)
        return;
    // Where he comes from is what he gets, as long as he says nothing else.
    if (before) {
        TWK::QR_Tier = before->TierName();
        for (const Ref<WorldEvent>& race :
             ScreenRaceEvents::EventsAt(before->countryId + "/" + before->TierName()))
            if (race->raceType == "NormalRace")
                TWK::ActiveTrack = race->trackName;
    }
    config->Rebuild();
}

FlowStep F_QuickRaceConfig::Leave() {
    CONT::WorldEvent = before;
    return returnTo ? returnTo->Resume() : Step<F_GameModeInCareer>();
}

FlowStep F_QuickRaceConfig::Message(const Packet& pack) {
    constexpr std::string_view Select = "Select_";
    if (pack.name.starts_with(Select) && config) {
        TrackDataLibrary::SetActiveTrack(pack.name.substr(Select.size()));
        config->Refresh();
        return Self();
    }
    if (pack.name != "GoToMenu_Screen_PreRace_Car")
        return F_Screen::Message(pack);
    return Prepare() ? EnterFlow::QuickRace() : Self();
}

namespace {
Ref<WorldEvent> QuickRaceAt(const std::string& country, const std::string& league) {
    for (const Ref<WorldEvent>& race : ScreenRaceEvents::EventsAt(country + "/HL_" + league))
        if (race->raceType == "QuickRace")
            return race;
    return {};
}

// He drives the car that he chose for his hot laps, or its neighbour in another league.
Ref<TeamData> CarIn(int league) {
    const Ref<WorldEvent_HotLap_Config> config = CONT::HotLapConfig;
    if (!config || (config->playerTeamData && config->playerTeamData->tierIndex == league - 1))
        return config ? config->playerTeamData : TWK::PlayerTeamData;
    const auto place = static_cast<std::size_t>(TWK::LastHotLapTeam);
    TWK::LastHotLapTier = league - 1;
    return config->playerTeamData =
               RaceDataLibrary::inst->tiers.at(static_cast<std::size_t>(league - 1))->teamsInRace.at(place);
}
} // namespace

bool F_QuickRaceConfig::Prepare() {
    const Ref<WorldEvent> place = config ? config->Chosen() : nullptr;
    const Ref<WorldEvent> race = place ? QuickRaceAt(place->countryId, TWK::QR_Tier) : place;
    if (!race)
        return false;
    race->trackName = place->trackName;
    race->laps = TWK::QR_Laps;
    race->weather = TWK::QR_Weather == "[QR_WEATHER_RAIN]"  ? WeatherChoice::Rain
                    : TWK::QR_Weather == "[QR_WEATHER_SUN]" ? WeatherChoice::Sun
                                                            : WeatherChoice::Random;
    race->weatherSeed = screen->InWorld().FrameSeed(); // nobody knows it before
    race->MakeCurrent();
    race->playerTeamData = {CarIn(race->tier)};
    return true;
}
