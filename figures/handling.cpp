// How the cars of all leagues drive: alone on two circuits in the hands of three players, whose second lap
// counts, with full tanks and all aids; and what a rival makes of the same car.
//
//     figures_handling players     only how much longer than a perfect driver others need in the first league
//     figures_handling tyres       only what other tyres bring there
//     figures_handling ground      only how much a kilometre on each ground wears the suspension
//     figures_handling hits        only who lands on his roof when he is hit from behind
#include "engine/input/input.h"
#include "figures/figure.h"
#include "figures/race.h"
#include "game/car/driver/cornering_curve.h"
#include "game/car/environment.h"
#include "game/car/route/waypoint.h"
#include "game/presentation/track_speeds.h"
#include "game/race/race_scene.h"
#include "game/race/racing_context.h"
#include "game/tools/hands.h"
#include "game/tweaks/race.h"
#include <array>
#include <cmath>
#include <map>

namespace {
constexpr float KmhPerUnit = MRC::Environment::invWorldScale * 3.6f;

// Somebody who drives a league's car round a circuit, step by step.
class Seat {
public:
    Seat(const std::string& scene, int league, const Hands& hands, const char* tyres = nullptr,
         bool rain = false)
        : race(scene, 3, true), hands(hands) {
        race.SetLeague(league);
        if (rain) {
            TWK::StartingRainRate = 1;
            TWK::MidWeather = TWK::LateWeather = TrackWeather::HeavyCloud;
        }
        hands.Connect(devices);
        Input& input = race.world.Use<Input>();
        input.read = [this]() -> const DeviceState& { return devices; };
        input.Use(race.loader.Load("input.Controls", race.world.Scene()));
        race.world.Scene().AddChild(Name("Hands")).Add<PlayerInputWrapper>();
        race.Run(3.1);
        car = race.Cars()[0];
        TWK::TyreWearEnabled = 1;
        if (tyres)
            car->control->FitTyres(race.loader.Template(tyres));
    }

    void Step() {
        hands.Drive(*car, devices);
        Pass();
    }
    void Brake() {
        devices = {};
        devices.keys.set(static_cast<std::size_t>(KeyNumber("S")));
        Pass();
    }
    float Along() const { // 1: it goes where it looks, 0: it slides across
        return glm::dot(car->pose.Forward(), car->rigid->Velocity()) / std::max(car->speed, 1.0f);
    }

    Ref<Vehicle> car;
    int steps = 0;
    float Seconds() const { return static_cast<float>(steps * Clock::Step); }

private:
    void Pass() {
        race.world.Frame(Clock::Step);
        ++steps;
    }
    Race race;
    Hands hands;
    DeviceState devices;
};

struct Lap {
    float time = 0, off = 0; // seconds; share of the steps with two wheels or more beside the track
    int spins = 0;
    float hundred = 0, twoHundred = 0; // seconds from the green light to these speeds, km/h
    float top = 0;                     // km/h
    float stop = 0;                    // metres from 200 km/h, or less, to 0
    std::array<float, 4> wear{};       // engine, gearbox, suspension, brakes: 100 is worn out
    float tyres = 0;                   // worn off all four in two laps
};

std::array<float, 4> Wear(const Vehicle& car) {
    const RacingContext& player = *car.racingContext;
    return {player.engineWear, player.gearboxWear, player.suspensionWear, player.brakesWear};
}

Lap Drive(Seat& seat) {
    const Vehicle& car = *seat.car;
    const auto count = static_cast<float>(Waypoint::track->Count());
    Lap lap;
    int started = 0, off = 0;
    bool sideways = false;
    while (seat.Seconds() < 400 && car.trackCounter->racePosition.y < 2 * count) {
        const bool counts = car.trackCounter->racePosition.y >= count;
        started = counts ? started : seat.steps;
        if (!counts)
            lap.wear = Wear(car);
        seat.Step();
        const float speed = car.speed * KmhPerUnit;
        if (lap.hundred == 0 && speed >= 100)
            lap.hundred = seat.Seconds();
        if (lap.twoHundred == 0 && speed >= 200)
            lap.twoHundred = seat.Seconds();
        lap.top = std::max(lap.top, speed);
        off += counts && car.wheelsOnTrack <= 2;
        lap.spins += car.speed > 10 && seat.Along() < 0.5f && !sideways;
        sideways = seat.Along() < 0.5f;
    }
    for (const Ref<Tyre>& tyre : car.wheels)
        lap.tyres += tyre->wear;
    const int steps = std::max(seat.steps - started, 1);
    lap.time = static_cast<float>(steps * Clock::Step);
    for (std::size_t part = 0; part < lap.wear.size(); ++part)
        lap.wear[part] = Wear(car)[part] - lap.wear[part];
    lap.off = 100 * static_cast<float>(off) / static_cast<float>(steps);
    Vec3 from = car.pose.position;
    while (car.speed > 1 && seat.Seconds() < 500) {
        if (car.speed * KmhPerUnit > 200)
            from = car.pose.position;
        seat.Brake();
    }
    lap.stop = glm::distance(from, car.pose.position) * MRC::Environment::invWorldScale;
    return lap;
}

// Of four times that its tail is thrown out on a straight: 20 and 34 degrees, to both sides.
int SlidesCaught(const std::string& scene, int league, const Hands& hands) {
    int caught = 0;
    for (const float angle : {20.0f, -20.0f, 34.0f, -34.0f}) {
        Seat seat(scene, league, hands);
        while (seat.Seconds() < 60 && seat.car->speed * KmhPerUnit < 150)
            seat.Step();
        Body& body = *seat.car->rigid;
        const Pose pose = body.GetPose();
        const Vec3 velocity = body.Velocity();
        body.Teleport({pose.position, Rotation({0, angle, 0}) * pose.rotation});
        body.SetVelocity(velocity);
        bool lost = false;
        for (const int end = seat.steps + 150; seat.steps < end;) {
            seat.Step();
            lost = lost || seat.Along() < 0.5f;
        }
        caught += !lost && seat.Along() > 0.95f;
    }
    return caught;
}

float RivalsLap(const std::string& scene, int league) {
    Race race(scene, 3);
    race.SetLeague(league);
    race.Rules().cars = 1;
    race.Run(4);
    const Vehicle& car = *race.Cars()[0];
    for (int i = 0; i < 400 && car.raceRecord->LapsCompleted() < 2; ++i)
        race.Run(1);
    return static_cast<float>(car.raceRecord->GetLapTime(1)) / 100;
}

// What the league's car has learned: km/h in bends of these radii, in metres.
void PrintCorners(const std::string& start, int league) {
    Race race("Valdor", 1, true);
    const std::string car = league == 1 ? "" : "F" + std::to_string(league);
    const CorneringCurve& curves = *race.loader.Template("cars.cornering.Racer" + car).Get<CorneringCurve>();
    for (const int radius : {15, 30, 60, 120, 240}) {
        const float units = static_cast<float>(radius) / MRC::Environment::invWorldScale;
        const float curve = 0.5f / glm::radians(units); // as the trainer measures bends
        Print((start + "bend" + std::to_string(radius)).c_str(),
              curves.GetSpeedForCurve(curve, 30) * KmhPerUnit, "km/h");
    }
}
// Laps of the first league as a share of those of somebody who sees all at once. One tuft of grass makes a lap,
// so each of them drives three times: a frame sooner, as he is, and a frame later.
void ComparePlayers() {
    const auto lap = [](const Hands& hands) {
        Seat seat("Valdor", 5, hands);
        return Drive(seat).time;
    };
    const float best = lap(Hands("perfect", false, 0, 1));
    Print("handling.perfect", best, "s");
    Hands beginner("beginner", true, 13, 0.95f);
    beginner.taps = false;
    for (const Hands& hands : {beginner, Hands("clever", true, 10, 0.95f), Hands("pad", false, 6, 0.95f)}) {
        float sum = 0;
        for (const int late : {-1, 0, 1}) {
            Hands now = hands;
            now.delay += late;
            sum += lap(now);
        }
        Print((std::string("handling.") + hands.name).c_str(), sum / 3 / best, "");
    }
}
// Laps on other tyres as a share of those on soft ones, on a dry road and in heavy rain; and by how much sooner
// soft ones are worn.
void CompareTyres() {
    const Hands pad("pad", false, 6, 0.95f);
    for (int league = 5; league >= 1; --league)
        for (const bool rain : {false, true}) {
            const std::string set = league == 1 ? "" : "F" + std::to_string(league),
                              start = "handling.F" + std::to_string(league) + (rain ? ".rain." : ".dry.");
            float wear = 0;
            const auto lap = [&](const std::string& tyres) {
                Seat seat("Valdor", league, pad, ("cars.tyres." + tyres + set).c_str(), rain);
                const Lap now = Drive(seat);
                wear = now.tyres;
                return now.time;
            };
            const float soft = lap("Dry"), softWear = wear;
            Print((start + "soft").c_str(), soft, "s");
            Print((start + "hard").c_str(), lap("DryLong") / soft, "");
            if (!rain)
                Print((start + "wear").c_str(), softWear / wear, "");
            Print((start + "wet").c_str(), lap("Wet") / soft, "");
        }
}
// On the longest straight one car runs into another from behind: with more and more speed, from side to side.
void CompareHits() {
    Race race("Valdor", 50);
    race.SetLeague(5);
    race.Rules().cars = 2;
    race.Run(8);
    const Circuit& track = *Waypoint::track;
    int longest = 0, straight = 0, hits = 0, roofs = 0;
    for (int grain = 0, length = 0; grain < track.Count(); ++grain) {
        length = std::abs(track.GetCurve(static_cast<float>(grain))) < 0.02f ? length + 1 : 0;
        if (length > longest) {
            longest = length;
            straight = grain - length;
        }
    }
    const auto start = static_cast<float>(straight + 10);
    const RoutePoint place = track.GetPositionOnRoute(start, 0);
    const Vec3 ahead = track.GetTrackDirection(start);
    Vehicle &behind = *race.Cars()[0], &hit = *race.Cars()[1];
    for (float aside = -2.5f; aside <= 2.5f; aside += 0.5f)
        for (float faster = 5; faster <= 30; faster += 5) {
            PlaceCar(behind, {place.position + place.across * aside, LookAlong(ahead)});
            PlaceCar(hit, {place.position + ahead * 9.0f, LookAlong(ahead)});
            behind.rigid->SetVelocity(ahead * (45 + faster));
            hit.rigid->SetVelocity(ahead * 45.0f);
            bool touched = false, roof = false;
            for (int step = 0; step < 200; ++step) {
                const Vec3 before = hit.rigid->Velocity();
                race.world.Frame(Clock::Step);
                touched = touched || glm::dot(hit.rigid->Velocity() - before, ahead) > 1;
                roof = roof || behind.pose.Up().y < -0.3f || hit.pose.Up().y < -0.3f;
            }
            hits += touched;
            roofs += roof;
        }
    Print("handling.roofs", roofs, ("of " + std::to_string(hits) + " hits").c_str());
}

// What a kilometre costs the suspension with the right wheels on that ground, at a moderate pace.
void CompareGround() {
    struct Ground {
        float way = 0, wear = 0; // units; percent
    };
    std::map<std::string, Ground> grounds;
    for (const float aside : {0.0f, 4.0f, 5.0f, 6.0f, 6.5f, 7.0f, 7.5f, 8.0f, 8.5f, 10.0f, 12.0f, 14.0f}) {
        Hands slow("slow", false, 6, 0.6f);
        slow.aside = aside;
        Seat seat("Valdor", 5, slow);
        const Vehicle& car = *seat.car;
        while (seat.Seconds() < 200) {
            const float before = car.racingContext->suspensionWear;
            seat.Step();
            // the right pair, which is as far out as the left one or farther
            const Tyre &rear = *car.wheels[Vehicle::W_REAR_RIGHT],
                       &front = *car.wheels[Vehicle::W_FRONT_RIGHT];
            if (rear.contactTag != front.contactTag)
                continue;
            Ground& ground = grounds[std::string(front.contactTag.Text())];
            ground.way += car.speed * static_cast<float>(Clock::Step);
            ground.wear += car.racingContext->suspensionWear - before;
        }
    }
    for (const auto& [name, ground] : grounds)
        if (const float km = ground.way * MRC::Environment::invWorldScale / 1000; km > 0.1f)
            Print(("handling.ground." + name).c_str(), ground.wear / km, "a km");
}
} // namespace

// Each league's car must be faster round both circuits than the one below it.
int main(int count, char** words) {
    const std::string_view part = count > 1 ? words[1] : "";
    const std::pair<std::string_view, void (*)()> parts[] = {{"players", ComparePlayers},
                                                             {"tyres", CompareTyres},
                                                             {"ground", CompareGround},
                                                             {"hits", CompareHits}};
    for (const auto& [name, measure] : parts)
        if (part.empty() || part == name)
            measure();
    if (!part.empty())
        return 0;
    const Hands players[] = {{"pad", false, 6, 0.95f}, {"hasty", false, 10, 1.3f}, {"keys", true, 10, 0.95f}};
    for (int league = 1; league <= 5; ++league) {
        const std::string car = "handling.F" + std::to_string(league) + ".";
        PrintCorners(car, league);
        for (const char* scene : {"Valdor", "PortoVela"}) {
            const std::string start = car + scene + ".";
            Print((start + "rival.lap").c_str(), RivalsLap(scene, league), "s");
            for (const Hands& hands : players) {
                Seat seat(scene, league, hands);
                const Lap lap = Drive(seat);
                Print((start + hands.name + ".lap").c_str(), lap.time, "s");
                Print((start + hands.name + ".off").c_str(), lap.off, "%");
                Print((start + hands.name + ".spins").c_str(), lap.spins, "");
                if (&hands != players || scene != std::string_view("Valdor"))
                    continue;
                const std::string wear = "handling.wear.F" + std::to_string(league);
                Print(wear.c_str(), std::ranges::max(lap.wear), "a lap");
                for (const std::size_t k : {0, 1, 2, 3})
                    Print((wear + std::array{".engine", ".gearbox", ".suspension", ".brakes"}[k]).c_str(),
                          lap.wear[k], "a lap");
                Print((car + "0-100").c_str(), lap.hundred, "s");
                if (lap.twoHundred < 30) // the slowest car gets there on its longest straight at most
                    Print((car + "0-200").c_str(), lap.twoHundred, "s");
                Print((car + "top").c_str(), lap.top, "km/h");
                Print((car + "200-0").c_str(), lap.stop, "m");
            }
        }
        for (const Hands& hands : {players[0], players[2]})
            Print((car + hands.name + ".caught").c_str(), SlidesCaught("Valdor", league, hands), "of 4");
    }
}
