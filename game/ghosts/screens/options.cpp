#include "game/ghosts/screens/options.h"
#include "game/career/race_data.h"
#include "game/core/text/loc.h"
#include "game/screens/race_events.h"
#include "game/tweaks/race.h"
#include "game/tweaks/settings.h"
#include "game/ui/loading.h"

void Screen_HotLapOptions::Describe(Type<Screen_HotLapOptions>& type) {
    using Self = Screen_HotLapOptions;
    type.field("globe", &Self::globe).field("raceEventsList", &Self::raceEventsList);
    type.field("minimapHelper", &Self::minimapHelper).field("locationName", &Self::locationName);
    type.field("ghostSigns", &Self::ghostSigns).field("ofHotLaps", &Self::ofHotLaps);
    type.field("title", &Self::title);
    type.operation("ToggleTop", &Self::ToggleTop).operation("ToggleMe", &Self::ToggleMe);
    type.operation("ToggleFriend", &Self::ToggleFriend);
}

void Screen_HotLapOptions::OnCreated() {
    raceEventsList->selectCallback = [self = Ref(this)](const Ref<RaceEventsListCard>& card) {
        if (self && card)
            self->SelectCard(*card);
    };
    globe->chosen = [self = Ref(this)](const Ref<GlobeLocation>& location) {
        if (self)
            self->SelectLocation(*location);
    };
}

void Screen_HotLapOptions::OnEnabled() {
    const bool hotLap = WorldEvent_HotLap_Config::kind == "HotLap";
    if (title)
        title->Set(MyExtensions::Loc(hotLap                                             ? "[HOT_LAPS]"
                                     : WorldEvent_HotLap_Config::kind == "PracticeRace" ? "[EVENT_PRACTICE]"
                                                                                        : "[EVENT_QUICK]"));
    for (const Ref<Object>& part : ofHotLaps)
        part->Switch(hotLap);
    ShowGhosts();
    LoadingScreen::Reveal(true);
}

// ---- ghosts ----

void Screen_HotLapOptions::Toggle(int& ghost) {
    ghost = 1 - ghost;
    ShowGhosts();
}

void Screen_HotLapOptions::ShowGhosts() {
    const int come[] = {TWK::TopGhostCar, TWK::YourGhostCar, TWK::FriendGhostCar};
    for (std::size_t i = 0; i < ghostSigns.size(); ++i)
        ghostSigns[i]->Switch(come[i] == 1);
}

// ---- the place ----

void Screen_HotLapOptions::SelectLocation(const GlobeLocation& location) {
    const Ref<WorldEvent> last = CONT::HotLap.Get().As<WorldEvent>();
    CONT::CurrentLocation = Ref(const_cast<GlobeLocation*>(&location));
    raceEventsList->ClearLocationCards();
    const Ref<WorldEvent_HotLap_Config> config = CONT::HotLapConfig;
    const int league = config && config->playerTeamData ? config->playerTeamData->tierIndex + 1 : 5;
    if (locationName)
        locationName->Set(MyExtensions::Loc(location.locationTitle));
    if (minimapHelper)
        minimapHelper->ShowMinimapFlag(location.flagSprite);
    for (const Ref<WorldEvent>& event :
         ScreenRaceEvents::EventsAt(location.locName + "/HL_F" + std::to_string(league)))
        if (event->raceType == WorldEvent_HotLap_Config::kind)
            event->GenerateListCards(*raceEventsList, location.locationGPTitle);
    TWK::GlobeLocationEvents = 1;
    raceEventsList->SnapToNewCards();
    for (const Ref<RaceEventsListCard>& card : raceEventsList->currentEntries)
        if (last && card->worldEvent == last) // he comes back from its best laps, or has just driven it
            return raceEventsList->SelectCard(card);
}

void Screen_HotLapOptions::SelectCard(const RaceEventsListCard& card) {
    if (card.worldEvent && minimapHelper) {
        const std::string& track = card.worldEvent->trackName;
        minimapHelper->ShowMinimapTrack(track);
        minimapHelper->SetAltVisible(track.find(" Alt") != std::string::npos);
    }
    const Ref<WorldEvent_HotLap> event = card.worldEvent.As<WorldEvent_HotLap>();
    CONT::HotLap = event;
    if (const Ref<GlobeLocation> here = CONT::CurrentLocation)
        here->ShowRank(event && !event->offlineEntry.Blank() ? event->offlineEntry.position : 0);
}
