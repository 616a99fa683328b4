#include "game/screens/league_view.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "engine/canvas/graphic.h"
#include "engine/routine/waits.h"
#include "engine/scene/json.h"
#include "game/career/cast_list.h"
#include "game/career/race_data.h"
#include "game/career/tier_context.h"
#include "game/core/flow/pump.h"
#include "game/core/text/figures.h"
#include "game/core/text/loc.h"
#include "game/events/library.h"
#include "game/events/track_data.h"
#include "game/screens/rows.h"
#include "game/tweaks/race.h"

void LeagueRow::Describe(Type<LeagueRow>& type) {
    type.operation("ShowDriverDetails", &LeagueRow::ShowDriverDetails);
}

void LeagueRow::ShowDriverDetails() {
    const Ref<RacingDriver> driver = CastList::GetMappedDriver(team->driverId);
    Context::Box("DetailsTeam", Provider(team));
    Context::Box("DetailsDriver", Provider(driver));
    Context::Box("Rival", Provider(driver));
    FlowPump::Message("ShowDriverDetails");
}

// ---- what both kinds of row tell ----

namespace {
constexpr int OwnSeat = 9; // of the ten drivers of a league

void PaintOwnTeam() {
    const Ref<TeamData> own = TWK::RaceData->PlayerTeam();
    if (const Ref<TierContext> tier = CONT::Tier; own && tier) {
        own->teamCol1 = tier->CarColAColor();
        own->teamCol2 = own->teamCol3 = tier->CarColBColor();
    }
}

Ref<LeagueRow> MakeRow(Object& source, Object& panel, const Ref<TeamData>& team, Vec2 at) {
    Object& row = panel.InWorld().Copy(source, panel, [&](Object& copy) {
        copy.SetName(Name(team->teamName));
        copy.Get<Rect>()->position = at;
        copy.Switch(true);
    });
    const Ref<LeagueRow> made = row.Get<LeagueRow>();
    made->team = team;
    for (const auto& [name, colour] : {std::pair{"UID_TeamColour_1", team->teamCol1},
                                       {"UID_TeamColour_2", team->teamCol2},
                                       {"UID_TeamColour_3", team->teamCol3}})
        for (const Ref<Image>& paint : MyExtensions::GetComponentsInChildren<Image>(row, name))
            paint->colour = Tone(colour);
    const Ref<RacingDriver> driver = CastList::GetMappedDriver(team->driverId);
    const int seat = team->driverId % 10;
    SetRowText(row, "UID_DriverName", driver ? driver->FullName() : team->teamName);
    SetRowFace(row, "LeagueDriver" + std::to_string(seat), Provider(driver));
    ShowRowPart(row, "UID_Highlight", seat == OwnSeat);
    ShowRowPart(row, "Button_Details", seat != OwnSeat);
    return made;
}

void TellPlace(LeagueRow& row, std::string_view usage, int place) {
    const Ref<RacingDriver> driver = row.team->LookUpDriver();
    SetRowText(row.Owner(), "UID_Position",
               std::to_string(place) + (driver ? driver->Ordinal(usage, place) : ""));
}

void TellSums(LeagueRow& row, int points, int winnings) {
    SetRowText(row.Owner(), "UID_Points", std::to_string(points) + " " + MyExtensions::Loc("[POINTS]"));
    SetRowText(row.Owner(), "UID_Earnings", MyExtensions::Delimit(winnings));
}
} // namespace

// ---- the table ----

void Screen_LeagueView::Describe(Type<Screen_LeagueView>& type) {
    using Self = Screen_LeagueView;
    type.field("panel", &Self::panel).field("championshipPlaceTemplate", &Self::championshipPlaceTemplate);
    type.field("gap", &Self::gap);
    type.operation("ReorderChampionshipPanel", &Self::ReorderChampionshipPanel);
}

Vec2 Screen_LeagueView::PlaceOf(int place) const {
    return {0, -static_cast<float>(place - 1) * (championshipPlaceTemplate->Get<Rect>()->size.y + gap)};
}

void Screen_LeagueView::PopulateChampionshipPanel() {
    StopRoutines();
    MyExtensions::DestroyChildren(*panel);
    List<Ref<TeamData>> teams = TWK::RaceData->teamsInRace;
    std::ranges::sort(teams, TeamData::ByPreviousChampionshipPoints);
    PaintOwnTeam();
    int place = 0;
    for (const Ref<TeamData>& team : teams) {
        team->prevChampOrder = ++place;
        AddRow(team, place);
    }
}

void Screen_LeagueView::AddRow(const Ref<TeamData>& team, int place) {
    const Ref<LeagueRow> row = MakeRow(*championshipPlaceTemplate, *panel, team, PlaceOf(place));
    TellPlace(*row, "STANDINGS", place);
    TellSums(*row, team->prevChampionshipPoints, team->winnings);
    SetRowText(row->Owner(), "UID_Change", std::to_string(place));
}

void Screen_LeagueView::ReorderChampionshipPanel() {
    List<Ref<TeamData>> teams = TWK::RaceData->teamsInRace;
    std::ranges::sort(teams, TeamData::ByChampionshipPoints);
    int place = 0;
    for (const Ref<TeamData>& team : teams) {
        ++place;
        const Ref<Object> row = panel->Child(team->teamName);
        if (!row)
            continue;
        ShowRowPart(*row, "UID_Tri_Pos", place < team->prevChampOrder);
        ShowRowPart(*row, "UID_Tri_Neg", place > team->prevChampOrder);
        ShowRowPart(*row, "UID_Tri_Neu", place == team->prevChampOrder);
        StartRoutine(Move(row->Get<LeagueRow>(), place));
    }
}

// Who climbs swings out to the right in front of the others, who falls to the left behind them.
Routine Screen_LeagueView::Move(Ref<LeagueRow> row, int place) {
    constexpr float Swing = 80;
    const TeamData& team = *row->team;
    const Ref<Rect> rect = row->Owner().Get<Rect>();
    const Vec2 from = rect->position, to = PlaceOf(place);
    const bool falls = to.y < from.y;
    co_await Seconds(1 + 0.05f * static_cast<float>(place - 1));
    if (from != to)
        row->Owner().MoveTo(*panel, falls ? 0 : static_cast<std::size_t>(-1));
    for (float passed = 0; passed < 1; passed += static_cast<float>(Owner().InWorld().clock.Delta())) {
        const float eased = passed * passed * (3 - 2 * passed);
        const float swing = from == to ? 0 : falls ? -Swing : Swing;
        rect->position = glm::mix(from, to, eased) + Vec2(eased * (1 - eased) * swing, 0);
        TellSums(
            *row,
            team.prevChampionshipPoints +
                Truncated(eased * static_cast<float>(team.championshipPoints - team.prevChampionshipPoints)),
            team.winnings);
        co_await NextFrame();
    }
    rect->position = to;
    TellPlace(*row, "STANDINGS", place);
    TellSums(*row, team.championshipPoints, team.winnings);
}

// ---- past races ----

void Screen_ResultsView::Describe(Type<Screen_ResultsView>& type) {
    using Self = Screen_ResultsView;
    type.field("panel", &Self::panel).field("raceResultTemplate", &Self::raceResultTemplate);
    type.field("heading", &Self::heading).operation("Forget", &Self::Forget);
}

namespace {
// Each letter of a compound in its colour: "S4H" began on soft tyres and took hard ones in lap 4.
std::string ColouredTyres(const std::string& strategy) {
    constexpr std::pair<char, const char*> Compounds[] = {
        {'S', "#ff0000"}, {'M', "#ffbf00"}, {'H', "#929292"}, {'W', "#3c6bb6"}};
    std::string text;
    for (const char letter : strategy) {
        const auto* const compound =
            std::ranges::find(Compounds, letter, &std::pair<char, const char*>::first);
        text += compound == std::end(Compounds)
                    ? std::string(1, letter)
                    : "<color=" + std::string(compound->second) + ">" + letter + "</color>";
    }
    return text;
}

Ref<TeamData> TeamNamed(const std::string& name) {
    for (const Ref<TeamData>& team : TWK::RaceData->teamsInRace)
        if (team->teamName == name)
            return team;
    return {};
}
} // namespace

void Screen_ResultsView::PopulateResultsPanel(const std::string& eventKey) {
    Log(Level::Information, "Populating results from event " + eventKey);
    MyExtensions::DestroyChildren(*panel);
    const Ref<WorldEvent> event = WorldEventsLibrary::GetWorldEvent(eventKey);
    const Ref<TrackData> track = event ? TrackDataLibrary::Find(event->trackName) : Ref<TrackData>();
    if (heading)
        heading->Get<Text>()->Set(track ? MyExtensions::Loc(track->nameString) : eventKey);
    const auto record = WorldEventsLibrary::Inst->progress.find(eventKey);
    if (record == WorldEventsLibrary::Inst->progress.end())
        return;
    Log(Level::Information, ToJson(record->second));
    PaintOwnTeam();
    int place = 0;
    for (const WEProgress::TeamRecord& car : record->second.lastRaceRecord) {
        const Ref<TeamData> team = TeamNamed(car.team);
        const float down = static_cast<float>(place++) * (raceResultTemplate->Get<Rect>()->size.y + 4);
        if (!team)
            continue;
        const Ref<LeagueRow> row = MakeRow(*raceResultTemplate, *panel, team, {0, -down});
        TellPlace(*row, "RESULTS", place);
        ShowRowPart(row->Owner(), "Pit_Strat_3", event && event->raceType != "Elimination");
        SetRowText(row->Owner(), "Pit_Strat_3", ColouredTyres(car.lastTyreStrat));
    }
}

void Screen_ResultsView::Forget() {
    ClearHistoricalResults();
    MyExtensions::DestroyChildren(*panel);
}

void Screen_ResultsView::ClearHistoricalResults() {
    Log(Level::Information, "ClearHistoricalResults");
    WorldEventsLibrary& library = *WorldEventsLibrary::Inst;
    for (const std::string& key : library.gpEventsPerTier[TWK::League])
        if (const auto record = library.progress.find(key); record != library.progress.end())
            record->second.lastRaceRecord.clear();
    library.SaveCareerData();
}
