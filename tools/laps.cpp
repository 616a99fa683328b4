// Lets the rivals of each league drive a flying lap of each circuit, alone, and writes their times to
// content/events/Laps.xml. With names of circuits it drives only there and leaves the others' rows as they are.
#include "figures/race.h"
#include "game/car/route/waypoint.h"
#include "game/core/flow/ready.h"
#include "game/race/race_scene.h"
#include "game/tweaks/race.h"
#include <array>
#include <fstream>
#include <iostream>
#include <span>
#include <sstream>

namespace {
constexpr int Teams = 9;

struct Timing {
    float began = -1;             // when it crossed the line
    std::vector<float> ends = {}; // of its thirds, since then
};

// All begin at one place, on the move, and drive through each other.
void RollOff(Race& race) {
    constexpr float Rolling = 32, Fuel = 50;
    const Pose place = WorldPose(*RaceSceneInitialiser::Marker(race.world, "RollingStart"));
    for (const Ref<Vehicle>& car : race.Cars()) {
        car->carCollider->Switch(false);
        car->control->avoidance = false;
        car->fuelTank->contents = Fuel;
        car->fuelTank->refuelOnLap = 1000;
        PlaceCar(*car, place);
        car->rigid->SetVelocity(place.Forward() * Rolling);
    }
    ReadySteady::Go("R_CanDrive");
    TWK::RaceState = "Racing";
}

std::array<Timing, Teams> Drive(const std::string& track, int league) {
    constexpr float Longest = 400; // seconds
    Race race(track, 3);
    race.SetLeague(league);
    race.Rules().difficulty = "HEAD2HEAD";
    race.Rules().cars = Teams;
    race.Rules().countdown = 1000;
    race.Run(1);
    RollOff(race);
    std::array<Timing, Teams> timings;
    const List<Ref<Vehicle>> cars = race.Cars();
    const auto length = static_cast<float>(Waypoint::track->Count());
    int left = Teams;
    for (float now = 0; left > 0; now += static_cast<float>(Clock::Step)) {
        if (now > Longest)
            throw std::runtime_error("Somebody does not get round " + track);
        race.world.Frame(Clock::Step);
        for (std::size_t i = 0; i < cars.size(); ++i) {
            Timing& its = timings[i];
            const float driven = cars[i]->trackCounter->racePosition.y;
            if (its.began < 0 && driven >= 0)
                its.began = now;
            if (its.ends.size() < 3 && driven >= length * static_cast<float>(its.ends.size() + 1) / 3) {
                its.ends.push_back(now - its.began);
                left -= its.ends.size() == 3;
            }
        }
    }
    return timings;
}

std::string Row(const std::string& track, int league) {
    const std::array<Timing, Teams> timings = Drive(track, league);
    std::ostringstream row;
    row << std::fixed;
    row.precision(2);
    row << "        <laps track=\"" << track << "\" league=\"" << league << '"';
    const char* const names[] = {"first", "second", "third"};
    for (std::size_t third = 0; third < 3; ++third) {
        row << ' ' << names[third] << "=\"";
        for (std::size_t team = 0; team < Teams; ++team)
            row << (team ? ", " : "")
                << timings[team].ends[third] - (third ? timings[team].ends[third - 1] : 0);
        row << '"';
    }
    row << "/>\n";
    std::cout << track << " F" << league << ": " << timings[0].ends[2] << " to " << timings[Teams - 1].ends[2]
              << std::endl;
    return row.str();
}

using Timed = std::pair<std::string, std::string>; // a circuit and its rows

std::vector<Timed> ReadTable(const std::filesystem::path& file) {
    std::vector<Timed> table;
    std::ifstream in(file);
    for (std::string line; std::getline(in, line);)
        if (constexpr std::string_view before = "<laps track=\""; line.find(before) != line.npos) {
            const std::size_t from = line.find(before) + before.size();
            const std::string track = line.substr(from, line.find('"', from) - from);
            if (table.empty() || table.back().first != track)
                table.emplace_back(track, "");
            table.back().second += line + "\n";
        }
    return table;
}
} // namespace

int main(int count, char** words) {
    const std::filesystem::path file = FindContent() / "events/Laps.xml";
    std::vector<Timed> table = ReadTable(file);
    std::vector<std::string> tracks(words + 1, words + count);
    if (tracks.empty())
        std::ranges::transform(table, std::back_inserter(tracks), &Timed::first);
    for (const std::string& track : tracks) {
        std::string rows;
        for (int league = 1; league <= 5; ++league)
            rows += Row(track, league);
        if (const auto known = std::ranges::find(table, track, &Timed::first); known != table.end())
            known->second = rows;
        else
            table.emplace_back(track, rows);
    }
    std::ofstream out(file);
    out << "<!-- Made by build/fast/laps: seconds that the rivals of each league need for the thirds of a "
           "flying lap, "
           "a number\n     for each team. -->\n<object>\n    <RivalLaps>\n";
    for (const Timed& each : table)
        out << each.second;
    out << "    </RivalLaps>\n</object>\n";
    return out ? 0 : 1;
}
