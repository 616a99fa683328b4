#include "game/flow/quick_race.h"
#include "engine/scene/search.h"
#include "engine/scene/world.h"
#include "game/career/race_data.h"
#include "game/events/track_data.h"
#include "game/flow/enter.h"
#include "game/flow/side_menus.h"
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
    // The league of the car that he chose, and where he raced before, as long as he says nothing else.
    TWK::QR_Tier = "F" + std::to_string(TWK::LastHotLapTier + 1);
    if (before)
        for (const Ref<WorldEvent>& race : ScreenRaceEvents::EventsAt(before->countryId + "/" + TWK::QR_Tier))
            if (race->raceType == "NormalRace")
                TWK::ActiveTrack = race->trackName;
    config->Rebuild();
}

FlowStep F_QuickRaceConfig::Leave() {
    CONT::WorldEvent = before;
    return returnTo ? returnTo->Resume() : Step<F_HotLapSignIn>(nullptr);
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

// He drives the car that he chose, or its neighbour in another league.
Ref<TeamData> CarIn(int league) {
    TWK::LastHotLapTier = league - 1;
    const Ref<TeamData> team = WorldEvent_HotLap_Config::Chosen();
    if (const Ref<WorldEvent_HotLap_Config> config = CONT::HotLapConfig)
        config->playerTeamData = team;
    return team;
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
