#include "game/screens/statistics.h"
#include "engine/base/number.h"
#include "engine/base/text.h"
#include "game/career/tier_context.h"
#include "game/core/data/cont.h"
#include "game/core/text/cases.h"
#include "game/core/text/figures.h"
#include "game/core/text/loc.h"
#include "game/core/tools/collections.h"
#include "game/events/library.h"
#include "game/events/track_data.h"
#include "game/events/upgrade_tree.h"
#include "game/screens/race_card.h"
#include "game/screens/rows.h"
#include "game/story/tag_database.h"
#include "game/tweaks/career.h"
#include "game/tweaks/driver.h"
#include "game/tweaks/settings.h"

using MyExtensions::Delimit;
using MyExtensions::Loc;

namespace {
std::string Whole(float number) {
    return Delimit(static_cast<int>(std::lround(number)));
}

// The one with the most, the first of several; none when nobody has any.
template <class List, class Count> auto Favourite(const List& list, Count&& count) {
    const auto best = std::ranges::max_element(list, {}, count);
    return best != std::end(list) && std::invoke(count, *best) > 0 ? best : std::end(list);
}

void WriteLeagues() {
    struct League {
        const Ref<TierContext> tier;
        std::string &seasons, &wins;
    };
    const League leagues[] = {{CONT::TierF5, TWK::DSP_SeasonsF5, TWK::DSP_GPSWonF5},
                              {CONT::TierF4, TWK::DSP_SeasonsF4, TWK::DSP_GPSWonF4},
                              {CONT::TierF3, TWK::DSP_SeasonsF3, TWK::DSP_GPSWonF3},
                              {CONT::TierF2, TWK::DSP_SeasonsF2, TWK::DSP_GPSWonF2},
                              {CONT::TierF1, TWK::DSP_SeasonsF1, TWK::DSP_GPSWonF1}};
    int seasons = 0, wins = 0;
    for (const League& league : leagues)
        if (league.tier) {
            const int done = league.tier->CurrentSeason() - 1;
            seasons += done;
            wins += league.tier->gPWins;
            league.seasons = Delimit(done);
            league.wins = Delimit(league.tier->gPWins);
        }
    TWK::DSP_SeasonsCompleted = Delimit(seasons);
    TWK::DSP_GPSWon = Delimit(wins);
}

void WriteCounts() {
    const std::pair<std::string&, int> counts[] = {
        {TWK::DSP_Gearchanges, TWK::GearChanges},
        {TWK::DSP_TyresUsed, TWK::TotalTyresUsed},
        {TWK::DSP_Blowouts, TWK::Blowouts},
        {TWK::DSP_SuspensionFail, TWK::SuspensionFailures},
        {TWK::DSP_EngineFail, TWK::EngineFailures},
        {TWK::DSP_GearboxFail, TWK::GearboxFailures},
        {TWK::DSP_BrakesFail, TWK::BrakeFailures},
        {TWK::DSP_UpgradesPurchased, TWK::UpgradesBought},
        {TWK::DSP_BuxEarned, TWK::TotalBuxEarned},
        {TWK::DSP_BuxSpent, std::max(TWK::TotalBuxEarned - TWK::Bux, 0)},
        {TWK::DSP_MultiplayerRaces, TWK::TotalMPRaces},
        {TWK::DSP_MultiplayerChampionships, TWK::TotalChampsCompleted},
        {TWK::DSP_CustomChampionships, TWK::TotalCustomChampsCompleted}};
    for (const auto& [text, count] : counts)
        text = Delimit(count);
    TWK::DSP_FuelConsumed = Whole(TWK::TotalFuelConsumed);
}

void WriteDistances() {
    constexpr float KmhPerMetre = 3.6f, MphPerMetre = 2.23694f, Kilometre = 1000, Mile = 1609.344f;
    const bool metric = TWK::UseKPH == 1;
    TWK::DSP_TopSpeed =
        Whole(TWK::TopSpeed * (metric ? KmhPerMetre : MphPerMetre)) + Loc(metric ? "[kph]" : "[mph]");
    TWK::DSP_MilesDriven =
        Whole(TWK::MilesDriven / (metric ? Kilometre : Mile)) + " " + Loc(metric ? "[KM]" : "[MILES]");
}

void WriteFavourites() {
    TWK::DSP_FaveTrack = TWK::DSP_FaveCar = Loc("[NONE]");
    TWK::DSP_MultiplayerChampion = Loc("[SPONSOR_NOBODY]");
    if (const Ref<TLADatabase> players = TLADatabase::inst) {
        const auto& all = players->records.data;
        if (const auto best = Favourite(all, &TLARecord::numWins); best != all.end())
            TWK::DSP_MultiplayerChampion = best->tla;
    }
    if (const Ref<TrackDataLibrary> tracks = TrackDataLibrary::inst) {
        const auto& all = tracks->trackData;
        const auto laps = [](const Ref<TrackData>& track) { return track ? track->lapsRaced : 0; };
        if (const auto best = Favourite(all, laps); best != all.end())
            TWK::DSP_FaveTrack = CircuitAlone(**best);
    }
    if (const Ref<UpgradeTree> garage = UpgradeTree::inst) {
        const auto& all = garage->bodyshells;
        if (const auto best = Favourite(all, &Bodyshell::uses); best != all.end())
            TWK::DSP_FaveCar = Loc("[SHELL_NAME_" + std::to_string(best - all.begin()) + "]");
    }
}
} // namespace

void StatsDisplay::OnEnabled() {
    OnFrame();
    WriteLeagues();
    WriteCounts();
    WriteDistances();
    WriteFavourites();
}

void StatsDisplay::OnFrame() {
    TWK::DSP_TotalPlayTime = MyExtensions::HoursMinutesAndSeconds(TWK::PlayTimeInSeconds);
}

// ---- personal bests ----

std::span<const Word> Words(PersonalBestScreen::EventType) {
    static constexpr Word words[] = {{"NormalRace", 0},  {"TimeTrial", 1}, {"Checkpoint", 2},
                                     {"Elimination", 3}, {"Mirror", 4},    {"HeadToHead", 5}};
    return words;
}

void PersonalBestScreen::Describe(Type<PersonalBestScreen>& type) {
    using Self = PersonalBestScreen;
    type.field("displayedEventType", &Self::displayedEventType);
    type.field("eventTypeDisplay", &Self::eventTypeDisplay).operation("CycleTab", &Self::CycleTab);
}

void PersonalBestScreen::OnEnabled() {
    table = Owner().Find(TWK::League);
    Refresh();
}

void PersonalBestScreen::CycleTab(int direction) {
    displayedEventType = static_cast<EventType>(MyExtensions::PosMod(
        static_cast<int>(displayedEventType) + direction, static_cast<int>(EventType::Count)));
    Refresh();
}

void PersonalBestScreen::Refresh() {
    const std::string type(Words(EventType())[static_cast<std::size_t>(displayedEventType)].text);
    if (eventTypeDisplay)
        eventTypeDisplay->Set(Loc("[PB_" + UpperCase(type) + "_TITLE]") + " " + TWK::League);
    constexpr std::string_view Slot = "Slot_PB_";
    if (!table || table->Children().empty())
        return;
    for (const auto& slot : table->Children().front()->Children()) {
        const std::string name(slot->GetName().Text());
        if (!name.starts_with(Slot))
            continue;
        const Ref<WorldEvent> event =
            WorldEventsLibrary::GetWorldEvent(name.substr(Slot.size()) + "." + TWK::League + "." + type);
        SetRowText(*slot, "Text_PB_Value",
                   event ? MyExtensions::MinutesSecondsHundredths(event->Progress().personalBest, 0) : "");
        ShowRowPart(*slot, "Img_Greyed", !event);
    }
}
