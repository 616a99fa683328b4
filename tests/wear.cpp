// What fails on cars, and what undoes it.
#include "game/car/failures.h"
#include "game/events/events.h"
#include "game/race/kinds/mirror.h"
#include "game/race/pits/wear_monitor.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/race.h"
#include "tests/game/race/oval.h"
#include <gtest/gtest.h>

namespace {
struct Driven : Race {
    explicit Driven(const std::shared_ptr<TrackPlan>& plan = Oval()) {
        Build<RaceType_Mirror, WorldEvent_Mirror>(plan, "cars.RacerF5", 5, 5, "Mirror").enableDamage = true;
        Run(0.2);
        Vehicle& car = Own();
        for (int second = 0; second < 12 && TWK::RaceState != "Racing"; ++second)
            Run(1);
        car.control->selfDrive = true;
        car.control->aiVersion = CarControl::Racer;
        Run(3);
    }
    Vehicle& Own() const { return *RacingContextManager::inst->SinglePlayer()->vehicle; }
    // The values that failures of suspension and brakes spoil.
    std::vector<float> Spoilt() const {
        const Vehicle& car = Own();
        std::vector<float> values{car.brakes->handicap};
        for (const Ref<Tyre>& tyre : car.wheels)
            for (const float value : {tyre->wheel->suspensionSpring.spring, tyre->wheel->dampingRate,
                                      tyre->toe, glm::length(tyre->bend)})
                values.push_back(value);
        return values;
    }
};

// Failures come some time after the parts are worn out. Going back undoes them, and they can come again.
TEST(Wear, ARewindMakesBrokenPartsWhole) {
    Driven race;
    Vehicle& car = race.Own();
    RacingContext& player = *car.racingContext;
    const std::vector<float> whole = race.Spoilt();
    ISnapshot::Floats before(16);
    std::size_t stored = 0, read = 0;
    player.Store(before, stored);
    car.brakes->Store(before, stored);
    for (int time = 1; time <= 2; ++time) {
        player.suspensionWear = player.brakesWear = 106;
        for (int second = 0; second < 90 && !(car.chassis->broken && car.brakes->broken); ++second)
            race.Run(1);
        ASSERT_TRUE(car.chassis->broken && car.brakes->broken) << time;
        EXPECT_EQ(car.suspensionFailures + car.brakeFailures, 2 * time);
        EXPECT_LT(car.brakes->handicap, 0.3f);
        EXPECT_NE(race.Spoilt(), whole);
        read = 0;
        player.Retrieve(before, read);
        car.brakes->Retrieve(before, read);
        race.world.Frame(0);
        EXPECT_EQ(race.Spoilt(), whole) << time;
    }
}

TEST(Wear, ARivalsFailureIsWoundBackAndComesAgain) {
    Driven race;
    WorldEvent::Current()->laps = 1; // so that it comes soon
    Vehicle& rival = *std::ranges::find_if(PositionTracker::inst->carsInRaceOrder, [](const auto& car) {
                          return !car->racingContext;
                      })->Get();
    MechanicalFailure& failure = *rival.Owner().Get<MechanicalFailure>();
    ISnapshot* const parts[] = {&failure, rival.trackCounter.Get()};
    ISnapshot::Floats before(40);
    std::size_t stored = 0, read = 0;
    for (ISnapshot* part : parts)
        part->Store(before, stored);
    const auto crooked = [&] {
        return std::ranges::any_of(rival.wheels,
                                   [](const auto& tyre) { return tyre->toe != 0 || tyre->bend != Vec3(0); });
    };
    MechanicalFailure::forceTeamFailure = rival.control->team;
    failure.StartRoutine(failure.Fail(MechanicalFailure::SuspensionFailure));
    for (int time = 1; time <= 2; ++time) {
        for (int second = 0; second < 60 && !rival.chassis->broken; ++second)
            race.Run(1);
        EXPECT_TRUE(rival.chassis->broken && crooked()) << time;
        read = 0;
        for (ISnapshot* part : parts)
            part->Retrieve(before, read);
        race.world.Frame(0);
        EXPECT_FALSE(rival.chassis->broken || crooked()) << time;
    }
    MechanicalFailure::forceTeamFailure = {};
}

TEST(Wear, ARepairEndsAFailure) {
    Driven race;
    Vehicle& car = race.Own();
    const std::vector<float> whole = race.Spoilt();
    car.racingContext->suspensionWear = 106;
    for (int second = 0; second < 40 && !car.chassis->broken; ++second)
        race.Run(1);
    ASSERT_TRUE(car.chassis->broken);
    TWK::RepairedWear = 0;
    car.Owner().Get<WearMonitor>()->PatchUpSuspension(false);
    EXPECT_EQ(race.Spoilt(), whole);
    EXPECT_EQ(car.racingContext->suspensionWear, 0);
    EXPECT_GT(TWK::RepairedWear, 50);
}

// Water stands where the plan has it, as soon as there was rain enough.
TEST(Wear, TyresFindPuddles) {
    const std::shared_ptr<TrackPlan> plan = Oval();
    for (std::size_t i = 0; i < plan->spots.size(); i += 5)
        plan->puddles.push_back({plan->spots[i].at, plan->spots[i].ahead});
    plan->puddle = {30, 12};
    Driven race(plan);
    const Tyre& tyre = *race.Own().wheels[Vehicle::W_FRONT_LEFT];
    for (const bool wet : {false, true}) {
        int found = 0;
        for (int step = 0; step < 20; ++step) {
            MRC::Environment::inst->puddleFill = wet;
            race.world.Frame(Clock::Step);
            found += tyre.contactTag == Name("Puddle");
        }
        EXPECT_EQ(found > 10, wet);
    }
}
} // namespace
