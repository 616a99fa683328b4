// What a car does on the road.
#include "tests/engine/physics/car.h"

namespace {
TEST_F(Road, ACarSettlesAcceleratesAndStopsStraight) {
    Pave(Flat);
    Car car = AddCar({0, 0, 0});
    Run(1);
    EXPECT_NEAR(car.Place().y, 0.6f, 0.05f);
    for (const Ref<Wheel>& wheel : car.wheels)
        EXPECT_TRUE(wheel->GetGroundHit());
    car.Drive(300);
    Run(6);
    EXPECT_GT(car.Speed(), 60);
    EXPECT_NEAR(car.wheels[0]->Rpm() / 60 * 2 * std::numbers::pi_v<float> * 0.48f, car.Speed(), 3);
    car.Drive(0, 555);
    Run(4);
    EXPECT_LT(car.Speed(), 0.1f);
    EXPECT_NEAR(car.Place().x, 0, 0.5f);
    EXPECT_NEAR(car.body->GetPose().Forward().x, 0, 0.02f);
}

// Pictures come when they like; the game itself knows only steps.
TEST_F(Road, PicturesShowACarBetweenTwoStepsAndNeverBetweenTwoPlaces) {
    Pave(Flat);
    Car car = AddCar({0, 0, 0});
    Run(1);
    car.Roll(100);
    Run(0.1);
    const Object& object = car.body->Owner();
    float shown = object.at.z;
    world.draw = [&] { shown = object.at.z; };
    for (const double rate : {30.0, 60.0, 75.0, 144.0, 240.0}) {
        world.Frame(1 / rate); // the first one begins wherever the last rate left off
        for (int i = 0; i < 20; ++i) {
            const float before = shown;
            world.Frame(1 / rate);
            EXPECT_NEAR((shown - before) * static_cast<float>(rate), car.Speed(), 1) << rate;
            EXPECT_LT(glm::distance(object.at, car.Place()), 0.001f)
                << "after the picture it stands where the step left it";
        }
    }
    car.body->Teleport({{3, 0.6f, 900}});
    world.Frame(0.005);
    EXPECT_NEAR(shown, 900, 3);
    world.Frame(0.02);
    EXPECT_NEAR(shown, 900, 5);
}

TEST_F(Road, AParkedCarStaysOnASlope) {
    Pave([](float, float z) { return z * 0.09f; });
    Car car = AddCar({0, 0, 0});
    car.Drive(0, std::numeric_limits<float>::infinity());
    Run(3);
    const Vec3 place = car.Place();
    Run(20);
    EXPECT_LT(glm::distance(place, car.Place()), 0.02f);
}

TEST_F(Road, KerbsAtFullSpeedDoNotThrowIt) {
    Pave([](float x, float z) { return std::abs(x) == 6 && static_cast<int>(z / 4) % 2 ? 0.1f : 0.0f; });
    Car car = AddCar({5, 0, 0});
    Run(1);
    car.Roll(140);
    float highest = 0;
    for (int i = 0; i < 300; ++i) {
        Run(Clock::Step);
        highest = std::max(highest, car.Place().y);
    }
    EXPECT_LT(highest, 1.1f);
    EXPECT_GT(car.body->GetPose().Up().y, 0.95f);
}

// A car must not grip more beside others, where steps are cut finer.
TEST_F(Road, GripDoesNotDependOnHowFinelyAStepIsCut) {
    Pave(Flat, -1000, 1000);
    float turned[2];
    for (int fine : {0, 1}) {
        physics.leastInnerSteps = fine ? 16 : 1;
        Car car = AddCar({0, 0, 0});
        Run(1);
        car.Roll(40);
        car.Drive(0, 0, 8);
        Run(1);
        turned[fine] = glm::degrees(car.body->Spin().y);
        EXPECT_GT(turned[fine], 10) << "to the right";
        car.body->Owner().Destroy();
        Run(Clock::Step);
    }
    EXPECT_NEAR(turned[0], turned[1], turned[0] * 0.1f);
}
} // namespace
