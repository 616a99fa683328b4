// What one car did in this race. Its scores stand still once it has finished.
#pragma once
#include <limits>
#include <memory>
#include <string>
#include <vector>

class RaceRecord {
public:
    enum class PersonalBestCriteria { None, BiggerIsBetter, SmallerIsBetter };
    static constexpr float Retired = std::numeric_limits<float>::max(); // as a time

    std::string team, lastTyreStrat;
    float time = 0; // seconds; Retired; -1: nobody can tell
    int lapCount = -1;
    int position = -1; // from 1, once it has finished
    bool finishedRace = false, dnf = false;
    int teamIndexInRaceData = 0, gridIndex = 0; // 0 is pole
    int pitCount = 0, jockeyCount = 0;
    float relevantMargin = 0;
    PersonalBestCriteria eligibleForPB = PersonalBestCriteria::None;
    std::vector<int> lapTimes; // hundredths of a second
    std::vector<float> accurateLapTimes;

    // A score that can only be changed while the car races.
    class Score {
    public:
        explicit Score(const RaceRecord& record) : record(record) {}
        operator float() const { return value; }
        void operator=(float now) { value = record.finishedRace ? value : now; }
        void operator+=(float more) { *this = value + more; }
        void Raise(float now) { *this = now > value ? now : value; }

    private:
        const RaceRecord& record;
        float value = 0;
    };
    Score ScoreImpact{*this}, WorstImpact{*this}, ScoreOffTrack{*this}, ScoreWasteFuel{*this},
        ScoreRacingLine{*this};

    RaceRecord() = default;
    RaceRecord(const RaceRecord&) = delete; // its scores look at it
    RaceRecord& operator=(const RaceRecord&) = delete;

    void SetLapTime(int lap, float seconds); // a lap beyond the known ones is added at the end
    int LapsCompleted() const { return static_cast<int>(lapTimes.size()); }
    int GetLapTime(int lap) const { return lapTimes.at(static_cast<std::size_t>(lap)); }
    float totalLapsTime() const;
    float totalAccurateLapsTime() const;
};
using RecordRef = std::shared_ptr<RaceRecord>;
