// The read-outs of one player, and cars that are only numbers: their objects never wake.
#pragma once
#include "engine/canvas/text.h"
#include "engine/scene/world.h"
#include "game/car/environment.h"
#include "game/car/vehicle.h"
#include "game/events/world_event.h"
#include "game/presentation/hud/lap_time.h"
#include "game/race/position_tracker.h"
#include "game/race/racing_context.h"
#include "game/tweaks/career.h"
#include <gtest/gtest.h>

class Display : public testing::Test {
protected:
    static constexpr int Lap = 1000;
    World world;
    Object& asleep = world.Scene().AddSleeping(Name("Race"));
    MRC::Environment& environment = asleep.Add<MRC::Environment>();
    PositionTracker& tracker = asleep.Add<PositionTracker>();
    WorldEvent& event = asleep.Add<WorldEvent>();
    RacingContext& context = asleep.Add<RacingContext>();
    Object& screen = world.Scene().AddSleeping(Name("Screen"));
    LapTime& times = screen.Add<LapTime>();

    Display() {
        MRC::Environment::inst = environment;
        PositionTracker::inst = tracker;
        environment.trackLength = Lap;
        event.laps = 3;
        event.MakeCurrent();
        TWK::P1ShowRelativeTimes = 1;
        times.racingContext = context;
        for (int i = 0; i < 4; ++i) {
            times.lapTimers.push_back(Label());
            times.relativeTimerNames.push_back(Label());
            times.relativeTimers.push_back(Label());
            times.pitBoardNames.push_back(Label());
            times.pitBoardTimers.push_back(Label());
        }
        context.vehicle = AddCar("OWN");
    }
    Text& Label() { return screen.AddChild(Name("Label")).Add<Text>(); }
    Vehicle& AddCar(const char* driver) {
        Object& object = asleep.AddChild(Name("Car"));
        Vehicle& car = object.Add<Vehicle>();
        car.trackCounter = object.Add<TrackDistanceCounter>();
        car.trackCounter->furthestPosition = 1;
        car.control = object.Add<CarControl>();
        car.control->team = object.Add<TeamData>();
        car.control->team->driver = object.Add<RacingDriver>();
        car.control->team->driver->tla = driver;
        return car;
    }
    void DriveTo(float laps) { context.vehicle->trackCounter->racePosition.y = laps * Lap; }
    // A moment of the race, as the car's own counters tell it: laps driven, and two times of the race.
    void At(float laps, float lapBegan, float now) {
        DriveTo(laps);
        context.vehicle->trackCounter->lapBeganTime = lapBegan;
        context.vehicle->raceRecord->time = now;
        Run(Clock::Step);
    }
    void Run(double seconds) {
        for (int i = 0; i < static_cast<int>(seconds / Clock::Step + 0.5); ++i)
            world.Frame(Clock::Step);
    }
    std::string Newest() const { return times.lapTimers.back()->text; }
    std::string Names() const {
        std::string names;
        for (const Ref<Text>& name : times.relativeTimerNames)
            names += name->text + ".";
        return names;
    }
};
