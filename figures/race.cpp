// Ten cars and all their rules on real circuits, without a picture.
//
// With the name of a scene it prints what becomes of each car in a race there: figures_race "Valdor Mirror"
// 10 and in the rain: figures_race "Valdor Mirror" 10 wet
#include "figures/race.h"
#include "figures/figure.h"
#include "game/car/environment.h"
#include "game/race/race_outcome.h"
#include "game/tweaks/twk.h"
#include "tools/allocations.h"
#include <ctime>

namespace {
double Processor() {
    return static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
}

void Tell(const std::string& scene, int laps, bool wet) {
    Race race(scene, laps);
    if (wet) {
        TWK::StartingRainRate = 1;
        TWK::MidWeather = TWK::LateWeather = TrackWeather::HeavyCloud;
    }
    std::vector<float> stands(10), longest(10);
    const int most = laps * 160;
    for (int second = 0; second < most && RaceOutcome::inst->records.size() < 10; ++second) {
        race.Run(1);
        int i = 0;
        for (const Ref<Vehicle>& car : race.Cars()) {
            const auto at = static_cast<std::size_t>(i++);
            stands[at] = car->speed < 1 && !car->control->scriptedMove ? stands[at] + 1 : 0;
            longest[at] = std::max(longest[at], stands[at]);
        }
    }
    std::printf("%-10s %5s %5s %7s %7s %6s %6s %7s %5s\n", "team", "place", "laps", "best", "worst", "stops",
                "stood", "impact", "dist");
    int i = 0;
    for (const Ref<Vehicle>& car : race.Cars()) {
        const RaceRecord& record = *car->raceRecord;
        float best = 1e9f, worst = 0;
        for (int lap = 1; lap < record.LapsCompleted(); ++lap) {
            best = std::min(best, static_cast<float>(record.GetLapTime(lap)) / 100);
            worst = std::max(worst, static_cast<float>(record.GetLapTime(lap)) / 100);
        }
        std::printf("%-10s %5d %5d %7.2f %7.2f %6d %6.0f %7.0f %5.0f\n", record.team.c_str(), record.position,
                    record.LapsCompleted(), best, worst, record.pitCount,
                    longest[static_cast<std::size_t>(i++)], static_cast<float>(record.ScoreImpact),
                    car->trackCounter->racePosition.y);
    }
}

// The rules of one car for one step, in microseconds, and what ten cars allocate in a second of it.
void MeasureStep() {
    Race race("Valdor");
    race.Run(30);
    const List<Ref<Vehicle>> cars = race.Cars();
    constexpr int Steps = 500;
    MRC::Environment& environment = *MRC::Environment::inst;
    long made = 0;
    const double time = Best(20, [&] {
        made = allocated;
        for (int step = 0; step < Steps; ++step) {
            ++environment.fixedFrameCount; // the costly work takes its turns
            for (const Ref<Vehicle>& car : cars)
                car->ForceFixedUpdate();
        }
        made = allocated - made;
    });
    Print("race.step", time * 1000 / Steps / static_cast<double>(cars.size()), "us");
    Print("race.allocations", static_cast<double>(made) * 50 / Steps, "a second");
}
} // namespace

int main(int count, char** words) {
    if (count > 1) {
        Tell(words[1], count > 2 ? std::atoi(words[2]) : 3, count > 3);
        return 0;
    }
    std::uint32_t hashes[2];
    double best = 0;
    for (std::uint32_t& hash : hashes) {
        constexpr double Length = 300;
        const double start = Processor();
        Race race("Valdor");
        race.Run(Length);
        best = std::max(best, Length / (Processor() - start));
        hash = race.Hash();
    }
    Print("race.speed", best, "x");
    Print("race.repeat", hashes[0] == hashes[1], "");
    MeasureStep();
}
