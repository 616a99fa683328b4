// How the cars drive in the hands of three players who are alone on a circuit: the second lap counts, with
// full tanks and all aids.
#include "engine/input/input.h"
#include "figures/figure.h"
#include "figures/hands.h"
#include "figures/race.h"
#include "game/car/environment.h"
#include "game/car/route/waypoint.h"
#include "game/presentation/track_speeds.h"
#include <cmath>

namespace {
constexpr float KmhPerUnit = MRC::Environment::invWorldScale * 3.6f;

struct Lap {
    float time = 0, off = 0; // seconds; share of the steps with two wheels or more beside the track
    int spins = 0;
    float hundred = 0, twoHundred = 0; // seconds from the green light to these speeds, km/h
    float top = 0;                     // km/h
    float stop = 0;                    // metres from 200 km/h, or less, to 0
};

Lap Drive(const std::string& scene, int league, Hands hands) {
    Race race(scene, 3, true);
    race.SetLeague(league);
    DeviceState devices;
    hands.Connect(devices);
    Input& input = race.world.Use<Input>();
    input.read = [&]() -> const DeviceState& { return devices; };
    input.Use(race.loader.Load("input.Controls", race.world.Scene()));
    race.world.Scene().AddChild(Name("Hands")).Add<PlayerInputWrapper>();
    race.Run(3.1);
    Vehicle& car = *race.Cars()[0];
    const Circuit& circuit = *Waypoint::track;
    const auto count = static_cast<float>(circuit.Count());
    Lap lap;
    int steps = 0, started = 0, off = 0;
    bool sideways = false;
    for (; steps < 400 / Clock::Step && car.trackCounter->racePosition.y < 2 * count; ++steps) {
        const float y = car.trackCounter->racePosition.y;
        started = y < count ? steps : started;
        hands.Drive(car, devices);
        race.world.Frame(Clock::Step);
        const float seconds = static_cast<float>(steps) * static_cast<float>(Clock::Step);
        if (lap.hundred == 0 && car.speed * KmhPerUnit >= 100)
            lap.hundred = seconds;
        if (lap.twoHundred == 0 && car.speed * KmhPerUnit >= 200)
            lap.twoHundred = seconds;
        lap.top = std::max(lap.top, car.speed * KmhPerUnit);
        off += y >= count && car.wheelsOnTrack <= 2;
        const float along = glm::dot(car.pose.Forward(), car.rigid->Velocity()) / std::max(car.speed, 1.0f);
        lap.spins += car.speed > 10 && along < 0.5f && !sideways;
        sideways = along < 0.5f;
    }
    lap.time = static_cast<float>(steps - started) * static_cast<float>(Clock::Step);
    lap.off = 100 * static_cast<float>(off) / static_cast<float>(std::max(steps - started, 1));
    devices = {};
    Vec3 from = car.pose.position;
    for (devices.keys.set(static_cast<std::size_t>(KeyNumber("S")));
         car.speed > 1 && steps < 500 / Clock::Step; ++steps) {
        if (car.speed * KmhPerUnit > 200)
            from = car.pose.position;
        race.world.Frame(Clock::Step);
    }
    lap.stop = glm::distance(from, car.pose.position) * MRC::Environment::invWorldScale;
    return lap;
}
} // namespace

// Every league's car on the same two circuits: each must be faster round both than the one below it.
int main() {
    const Hands players[] = {{"pad", false, 6, 0.95f}, {"hasty", false, 10, 1.3f}, {"keys", true, 10, 1}};
    for (const char* scene : {"Valdor", "PortoVela"})
        for (int league = 1; league <= 5; ++league) {
            const std::string start = "handling.F" + std::to_string(league) + "." + scene + ".";
            for (const Hands& hands : players) {
                const Lap lap = Drive(scene, league, hands);
                Print((start + hands.name + ".lap").c_str(), lap.time, "s");
                Print((start + hands.name + ".off").c_str(), lap.off, "%");
                Print((start + hands.name + ".spins").c_str(), lap.spins, "");
                if (&hands == players) {
                    Print((start + "0-100").c_str(), lap.hundred, "s");
                    Print((start + "0-200").c_str(), lap.twoHundred, "s");
                    Print((start + "top").c_str(), lap.top, "km/h");
                    Print((start + "200-0").c_str(), lap.stop, "m");
                }
            }
        }
}
