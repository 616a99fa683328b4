// What the players before one screen have achieved, by the three letters that each calls himself. All careers
// of the machine share it.
#pragma once
#include "engine/base/fault.h"
#include "engine/scene/type.h"
#include <string>

struct TLARecord {
    static constexpr float NoTime = 100000; // seconds
    static constexpr const char* Overall = "OVRL";

    // On one circuit, with all its layouts, in one league; of a championship; or of all races of a league.
    struct TrackRecord {
        std::string tla, track;
        int tier = 0;
        int numRaces = 0, numWins = 0;
        int totalPoints = 0;      // the most ever; of all races of a league: the sum
        float totalFinishPos = 0; // the sum of all places
        float bestLap = NoTime, bestLapAlt = NoTime, bestLapMirror = NoTime;
        float bestTotalTime = NoTime;
        int bestScore = -1;

        static inline bool altRelevant = false, mirrorRelevant = false; // which layout is talked about
        static void SetRelevant(std::string_view track);
        float RelevantLapTime() const;
        float AverageFinish() const; // -1: none
        static void Describe(Type<TrackRecord>& type);
    };
    struct TrackRecordList {
        List<TrackRecord> data;
        static void Describe(Type<TrackRecordList>& type);
    };

    std::string tla;
    TrackRecordList trackRecords;
    int numRaces = 0, numWins = 0;
    float totalFinishPos = 0;
    float bestLap = NoTime, bestLapAlt = NoTime, bestLapMirror = NoTime;

    struct Result {
        int position = 0, points = 0;
        float bestLap = NoTime, totalTime = NoTime;
        int score = 0;
    };
    void UpdateTrackRecord(std::string track, int tier, const Result& result);
    float AverageFinish() const;

    // His rows once more under a key of their own: they bring him back when the text of all is damaged.
    static constexpr std::string_view OwnKey = "TLATR_";
    void Save() const;
    void Load();
    void RefreshTotals(); // from the rows of whole leagues: they have each race once
    static void Describe(Type<TLARecord>& type);

private:
    std::size_t Row(const std::string& track, int tier); // made when there is none
};

// "Valdor" for "Valdor Alt" and "Valdor Mirror".
std::string WithoutLayout(std::string track);
