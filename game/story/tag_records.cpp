#include "game/story/tag_records.h"
#include "game/core/data/json_helper.h"
#include "game/core/data/player_file.h"
#include "game/core/tools/words.h"

using TrackRecord = TLARecord::TrackRecord;

// The order is that of the saved text.
void TrackRecord::Describe(Type<TrackRecord>& type) {
    type.field("tla", &TrackRecord::tla)
        .field("track", &TrackRecord::track)
        .field("tier", &TrackRecord::tier);
    type.field("numRaces", &TrackRecord::numRaces).field("numWins", &TrackRecord::numWins);
    type.field("totalPoints", &TrackRecord::totalPoints)
        .field("totalFinishPos", &TrackRecord::totalFinishPos);
    type.field("bestLap", &TrackRecord::bestLap).field("bestLapAlt", &TrackRecord::bestLapAlt);
    type.field("bestLapMirror", &TrackRecord::bestLapMirror);
    type.field("bestTotalTime", &TrackRecord::bestTotalTime).field("bestScore", &TrackRecord::bestScore);
}
void TLARecord::TrackRecordList::Describe(Type<TrackRecordList>& type) {
    type.field("data", &TrackRecordList::data);
}
void TLARecord::Describe(Type<TLARecord>& type) {
    type.field("tla", &TLARecord::tla).field("trackRecords", &TLARecord::trackRecords);
    type.field("numRaces", &TLARecord::numRaces).field("numWins", &TLARecord::numWins);
    type.field("totalFinishPos", &TLARecord::totalFinishPos).field("bestLap", &TLARecord::bestLap);
    type.field("bestLapAlt", &TLARecord::bestLapAlt).field("bestLapMirror", &TLARecord::bestLapMirror);
}

std::string WithoutLayout(std::string track) {
    ReplaceAll(track, " Alt", "");
    ReplaceAll(track, " Mirror", "");
    return track;
}

// ---- one row ----

namespace {
bool Has(std::string_view track, std::string_view layout) {
    return track.find(layout) != track.npos;
}

float Average(float sum, int count) {
    return count > 0 ? sum / static_cast<float>(count) : -1;
}

constexpr float TrackRecord::*Laps[] = {&TrackRecord::bestLap, &TrackRecord::bestLapAlt,
                                        &TrackRecord::bestLapMirror};
} // namespace

void TrackRecord::SetRelevant(std::string_view track) {
    altRelevant = Has(track, " Alt");
    mirrorRelevant = Has(track, " Mirror");
}

float TrackRecord::RelevantLapTime() const {
    return altRelevant ? bestLapAlt : mirrorRelevant ? bestLapMirror : bestLap;
}

float TrackRecord::AverageFinish() const {
    return Average(totalFinishPos, numRaces);
}

// ---- one player ----

float TLARecord::AverageFinish() const {
    return Average(totalFinishPos, numRaces);
}

std::size_t TLARecord::Row(const std::string& track, int tier) {
    List<TrackRecord>& rows = trackRecords.data;
    std::size_t row = 0;
    while (row < rows.size() && (rows[row].track != track || rows[row].tier != tier))
        ++row;
    if (row == rows.size()) {
        TrackRecord& made = rows.emplace_back();
        made.tla = tla;
        made.track = track;
        made.tier = tier;
    }
    return row;
}

void TLARecord::Save() const {
    PlayerFile::SetString(std::string(OwnKey) + tla, JsonHelper::ToJSON(trackRecords));
}

void TLARecord::Load() {
    const std::string key = std::string(OwnKey) + tla;
    if (!PlayerFile::HasKey(key))
        return;
    trackRecords = JsonHelper::FromJSON<TrackRecordList>(PlayerFile::GetString(key));
    for (TrackRecord& row : trackRecords.data)
        for (float TrackRecord::*lap : Laps)
            if (row.*lap == 0) // of an old save
                row.*lap = NoTime;
    RefreshTotals();
}

void TLARecord::RefreshTotals() {
    numRaces = numWins = 0;
    totalFinishPos = 0;
    bestLap = bestLapAlt = bestLapMirror = NoTime;
    for (const TrackRecord& row : trackRecords.data) {
        if (row.track != Overall)
            continue;
        numRaces += row.numRaces;
        numWins += row.numWins;
        totalFinishPos += row.totalFinishPos;
        bestLap = std::min(bestLap, row.bestLap);
        bestLapAlt = std::min(bestLapAlt, row.bestLapAlt);
        bestLapMirror = std::min(bestLapMirror, row.bestLapMirror);
    }
}

void TLARecord::UpdateTrackRecord(std::string name, int tier, const Result& result) {
    float TrackRecord::*const lap = Has(name, " Alt")      ? &TrackRecord::bestLapAlt
                                    : Has(name, " Mirror") ? &TrackRecord::bestLapMirror
                                                           : &TrackRecord::bestLap;
    const std::size_t row = Row(WithoutLayout(std::move(name)), tier), all = Row(Overall, tier);
    TrackRecord &track = trackRecords.data[row], &overall = trackRecords.data[all];
    track.totalPoints = std::max(track.totalPoints, result.points);
    overall.totalPoints += result.points;
    if (result.totalTime < track.bestTotalTime || track.bestTotalTime == 0) // 0: of an old save
        track.bestTotalTime = result.totalTime;
    track.bestScore = std::max(track.bestScore, result.score);
    const auto count = [&result](auto& record) {
        record.totalFinishPos += static_cast<float>(result.position);
        ++record.numRaces;
        record.numWins += result.position == 1;
    };
    count(*this);
    for (TrackRecord* record : {&track, &overall}) {
        count(*record);
        if (result.bestLap < record->*lap || record->*lap == 0)
            record->*lap = result.bestLap;
    }
}
