#include "game/story/local_remarks.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "game/career/team_data.h"
#include "game/core/text/loc.h"
#include "game/core/text/ordinals.h"
#include "game/core/tools/chance.h"
#include "game/events/multiplayer_event.h"
#include "game/events/track_data.h"
#include "game/story/pit_wall_news.h"
#include "game/story/tag_database.h"

using MyExtensions::Loc;
using MyExtensions::WithOrdinalF;
using MyExtensions::WithOrdinalM;
using MyExtensions::WithParams;

namespace {
using Row = TLADatabase::Row;
using Remarks = List<std::string>; // keys with their parameters

// ---- who plays ----

std::size_t SlotOf(const std::string& tag) {
    const WorldEvent_Multiplayer& event = *CONT::Multiplayer.Get();
    std::size_t slot = 0;
    while (slot < event.driverTLA.size() && (event.driverTLA[slot] != tag || !event.playerTeamData[slot]))
        ++slot;
    return slot;
}

bool LoggedIn(const std::string& tag) {
    return SlotOf(tag) < CONT::Multiplayer->driverTLA.size();
}

void BoxDriver(const char* box, const std::string& tag) {
    if (LoggedIn(tag))
        Context::Box(box, CONT::Multiplayer->playerTeamData[SlotOf(tag)]->driver.Get());
}

// ---- rows ----

List<Row> Copies(const std::vector<const Row*>& rows) {
    List<Row> copies;
    for (const Row* row : rows)
        copies.push_back(*row);
    return copies;
}

List<Row> Present(List<Row> rows) {
    std::erase_if(rows, [](const Row& row) { return !LoggedIn(row.tla); });
    return rows;
}

template <class Value> void SortUp(List<Row>& rows, Value value) {
    std::ranges::stable_sort(rows, {}, value);
}
template <class Value> void SortDown(List<Row>& rows, Value value) {
    std::ranges::stable_sort(rows, std::ranges::greater(), value);
}

// One of those behind the first.
const Row& AnyOther(const List<Row>& rows, Random& chance) {
    return rows[static_cast<std::size_t>(chance.Whole(1, static_cast<int>(rows.size())))];
}

std::string Known(const std::string& key, const std::string& tag) {
    return WithParams(key + (LoggedIn(tag) ? "_PRESENT]" : "_ABSENT]"), tag);
}

// ---- the remarks; each may have nothing to say ----

void AddLapRecord(Remarks& remarks, List<Row> rows, Random& chance) {
    std::erase_if(rows, [](const Row& row) { return row.RelevantLapTime() == TLARecord::NoTime; });
    if (rows.empty())
        return;
    PitWallNews::SortByBestLap(rows, CONT::Multiplayer->trackName);
    remarks.push_back(Known("[MP_LAP_RECORD", rows[0].tla));
    const List<Row> here = Present(rows);
    if (here.size() < 2)
        return;
    const Row& other = AnyOther(here, chance);
    remarks.push_back(WithParams("[MP_LAP_TIMES_COMPARE]", here[0].tla, other.tla,
                                 FixedText(other.RelevantLapTime() - here[0].RelevantLapTime(), 2)));
}

// Somebody at the start who has never been here.
std::string Newcomer(const List<Row>& here) {
    const WorldEvent_Multiplayer& event = *CONT::Multiplayer.Get();
    for (std::size_t slot = 0; slot < event.driverTLA.size(); ++slot)
        if (event.playerTeamData[slot] &&
            std::ranges::find(here, event.driverTLA[slot], &Row::tla) == here.end())
            return event.driverTLA[slot];
    return "";
}

void AddMostRaced(Remarks& remarks, List<Row> rows, Random& chance) {
    SortDown(rows, &Row::numRaces);
    remarks.push_back(Known("[MP_MOST_RACED", rows[0].tla));
    const List<Row> here = Present(rows);
    if (here.empty())
        return;
    if (here.size() > 1) {
        const Row& other = AnyOther(here, chance);
        if (const int more = here[0].numRaces - other.numRaces; more > 0)
            remarks.push_back(WithParams("[MP_MOST_RACED_COMPARE]", here[0].tla, other.tla, more));
    }
    if (static_cast<int>(here.size()) < CONT::Multiplayer->humanDriverCount && here[0].numRaces > 1)
        remarks.push_back(
            WithParams("[MP_NEW_CHALLENGER_COMPARE]", here[0].tla, Newcomer(here), here[0].numRaces));
}

void AddMostWins(Remarks& remarks, List<Row> rows) {
    SortDown(rows, &Row::numWins);
    if (rows[0].numWins > 0) // else rivals have won all
        remarks.push_back(Known("[MP_MOST_WINS", rows[0].tla));
}

void AddAverageFinish(Remarks& remarks, List<Row> rows, Random& chance) {
    const auto place = [](const Row& row) { return Truncated(row.AverageFinish()); };
    rows = Present(rows);
    if (rows.size() < 2)
        return;
    SortUp(rows, &Row::AverageFinish);
    auto worse = static_cast<std::size_t>(chance.Whole(1, static_cast<int>(rows.size())));
    while (worse < rows.size() && place(rows[worse]) == place(rows[0]))
        ++worse;
    if (worse == rows.size() || rows[worse].tla == rows[0].tla)
        return;
    BoxDriver("Better", rows[0].tla);
    BoxDriver("Worse", rows[worse].tla);
    const int a = place(rows[0]), b = place(rows[worse]);
    remarks.push_back(WithParams("[MP_FINISHING_POSITION_COMPARE]", rows[0].tla, rows[worse].tla,
                                 WithOrdinalM(a), WithOrdinalM(b), WithOrdinalF(a), WithOrdinalF(b)));
}

// Here one leads, on all tracks together the other.
void AddContradictions(Remarks& remarks, List<Row> rows) {
    rows = Present(rows);
    if (rows.size() < 2)
        return;
    const auto whole = [](const Row& row) -> const TLARecord& { return *TLADatabase::inst->Find(row.tla); };
    SortDown(rows, &Row::numWins);
    if (rows[0].numWins > std::max(rows[1].numWins, 1) && whole(rows[0]).numWins < whole(rows[1]).numWins)
        remarks.push_back(
            WithParams("[MP_SUPERIORITY_CONTRADICTION]", rows[1].tla, rows[0].tla, rows[0].numWins));
    SortDown(rows, &Row::numRaces);
    if (rows[0].numRaces > rows[1].numRaces && whole(rows[0]).numRaces < whole(rows[1]).numRaces)
        remarks.push_back(
            WithParams("[MP_MOST_RACED_CONTRADICTION]", rows[1].tla, rows[0].tla, rows[0].numWins));
    SortUp(rows, &Row::AverageFinish);
    if (rows[0].AverageFinish() < rows[1].AverageFinish() &&
        whole(rows[0]).AverageFinish() > whole(rows[1]).AverageFinish())
        remarks.push_back(WithParams("[MP_FINISHING_POSITION_CONTRADICTION]", rows[1].tla, rows[0].tla,
                                     FixedText(rows[1].AverageFinish(), 2),
                                     FixedText(rows[0].AverageFinish(), 2)));
}

void AddRivalry(Remarks& remarks) {
    List<std::string> here;
    for (const std::string& tag : CONT::Multiplayer->driverTLA)
        if (LoggedIn(tag))
            here.push_back(tag);
    for (std::size_t i = 0; i + 1 < here.size(); ++i)
        for (std::size_t j = i; j < here.size(); ++j) {
            const int won = TLADatabase::inst->Victories(here[i], here[j]),
                      lost = TLADatabase::inst->Victories(here[j], here[i]);
            if (lost < won)
                remarks.push_back(
                    WithParams("[MP_OVERALL_SUPERIORITY_COMPARE]", here[i], here[j], won + lost));
        }
}

Remarks AllRemarks(Random& chance) {
    const WorldEvent_Multiplayer& event = *CONT::Multiplayer.Get();
    const TLADatabase& records = *TLADatabase::inst;
    Row::SetRelevant(event.trackName);
    Remarks remarks;
    if (event.humanDriverCount <= 1)
        return remarks;
    AddLapRecord(remarks, Copies(records.CollateRecords(event.trackName, event.tier)), chance);
    if (const List<Row> sums = records.CollateAndSumRecordsAcrossAllTiers(event.trackName); !sums.empty()) {
        AddMostRaced(remarks, sums, chance);
        AddMostWins(remarks, sums);
        AddAverageFinish(remarks, sums, chance);
        AddContradictions(remarks, sums);
    }
    AddRivalry(remarks);
    return remarks;
}
} // namespace

std::string PickAppropriateMPCommentary(Random& chance) {
    if (CONT::Championship && CONT::Multiplayer->championshipProgress == 0)
        return Loc(CONT::Championship->blurb);
    const Ref<TrackData> track = CONT::ActiveTrackData;
    Remarks remarks = TLADatabase::inst ? AllRemarks(chance) : Remarks();
    if (remarks.empty()) {
        std::string description = track->nameString;
        if (description.ends_with(']'))
            description.insert(description.size() - 1, "_DESC");
        remarks.push_back(description);
    }
    for (const std::string& remark : remarks)
        Log(Level::Information, Loc(remark));
    return Loc(WithParams("[MP_TRACK_INTRO]", track->IntroString())) +
           Loc(MyExtensions::AtRandom(chance, remarks));
}
