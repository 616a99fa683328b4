// Hits, walls, triggers, and what must never happen.
#include "engine/base/log.h"
#include "tests/engine/physics/car.h"

namespace {
// At every phase of a step: what is fast must not be halfway through before it is seen.
TEST_F(Road, NothingPassesThroughAtFullSpeed) {
    Pave(Flat);
    Wall(30, -1);
    for (int phase = 0; phase < 12; ++phase) {
        SCOPED_TRACE(phase);
        Car standing = AddCar({0, 0, 100}), coming = AddCar({0.4f, 0, 40 + phase * 0.23f});
        Car crossing = AddCar({10 + phase * 0.23f, 0, 300}, 90);
        Run(0.1);
        coming.Roll(130);
        crossing.Roll(130);
        float highest = 0;
        for (int i = 0; i < 75; ++i) {
            Run(Clock::Step);
            for (const Car* car : {&standing, &coming, &crossing})
                highest = std::max(highest, car->Place().y);
            EXPECT_LT(crossing.Place().x, 30);
            EXPECT_LT(crossing.Place().y, 1.5f) << "a wall stops it flat";
        }
        EXPECT_LT(coming.Place().z, standing.Place().z);
        EXPECT_LT(highest, 4);
        EXPECT_GT(coming.witness->hardest, 110) << "the speed of before the hit";
        EXPECT_GT(crossing.witness->hardest, 110);
        EXPECT_GT(standing.witness->entered, 0) << "both are told";
        for (const Car* car : {&standing, &coming, &crossing})
            car->body->Owner().Destroy();
        Run(Clock::Step);
    }
}

TEST_F(Road, AScrapeAlongAWallDoesNotKick) {
    Pave(Flat);
    Wall(10, -1);
    Car car = AddCar({8, 0, 0}, 4);
    Run(0.5);
    car.Drive(100, 0, 1);
    car.Roll(70);
    Vec3 before = car.body->Velocity();
    for (int i = 0; i < 250; ++i) {
        Run(Clock::Step);
        const Vec3 now = car.body->Velocity();
        if (i > 50) {
            EXPECT_LT(glm::distance(now, before), 2) << i;
        }
        before = now;
    }
    EXPECT_GT(car.witness->stayed, 50);
    EXPECT_LT(car.Place().y, 1);
}

TEST_F(Road, TriggersNoticeWhoComesAndGoes) {
    Pave(Flat);
    Object& gate = scene.AddSleeping(Name("Gate"));
    gate.at.z = 50;
    BoxCollider& box = gate.Add<BoxCollider>();
    box.trigger = true;
    box.size = {20, 4, 2};
    Witness& witness = gate.Add<Witness>();
    gate.Wake();
    Car car = AddCar({0, 0, 0});
    Run(0.5);
    car.Roll(60);
    Run(0.8);
    EXPECT_EQ(witness.triggered, 1);
    EXPECT_EQ(physics.Touching(box).size(), 1u);
    Run(1);
    EXPECT_EQ(witness.left, 1);
    EXPECT_EQ(car.witness->triggered, 1);
    EXPECT_GT(car.Speed(), 50) << "it lets them through";

    // One that rides on a car notices the next car, and not its own.
    Car chaser = AddCar({0, 0, 0});
    Object& wake = car.body->Owner().AddSleeping(Name("Slipstream"));
    wake.at = {0, 0, -12};
    wake.Add<BoxCollider>().trigger = true;
    wake.Get<BoxCollider>()->size = {3, 2, 16};
    wake.Wake();
    chaser.body->Teleport({car.Place() - Vec3(0, 0, 12), {1, 0, 0, 0}});
    Run(0.1);
    EXPECT_EQ(chaser.witness->triggered, 1);
    EXPECT_EQ(physics.Touching(*wake.Get<BoxCollider>()).size(), 1u);
}

TEST_F(Road, AStateComesBackToTheLastBit) {
    Pave([](float x, float z) { return std::sin(x * 0.1f) + std::sin(z * 0.05f); }, -200, 1500);
    List<Car> cars;
    for (int i = 0; i < 6; ++i)
        cars.push_back(AddCar({i % 2 * 3.2f, 1, i / 2 * 8.0f}));
    const auto drive = [&](double seconds) {
        for (int i = 0; i < static_cast<int>(seconds / Clock::Step); ++i) {
            for (std::size_t c = 0; c < cars.size(); ++c)
                cars[c].Drive(300 + 40 * static_cast<float>(c % 3), 0, std::sin(i * 0.05f) * 3);
            Run(Clock::Step);
        }
    };
    drive(3);
    const auto state = physics.Save();
    drive(3);
    List<Vec3> places;
    for (const Car& car : cars)
        places.push_back(car.Place());
    physics.Restore(*state);
    drive(3);
    int touched = 0;
    for (std::size_t c = 0; c < cars.size(); ++c) {
        EXPECT_EQ(cars[c].Place(), places[c]) << c;
        touched += cars[c].witness->stayed;
    }
    EXPECT_GT(touched, 0) << "they should have met";
}

TEST_F(Road, AWingComesLoose) {
    Pave(Flat);
    Car car = AddCar({0, 0, 0});
    Object& wing = car.body->Owner().AddSleeping(Name("Wing"));
    wing.at = {0, 0.3f, -3.2f};
    Body& loose = wing.Add<Body>();
    loose.kinematic = true;
    BoxCollider& plate = wing.Add<BoxCollider>();
    plate.size = {2, 0.1f, 0.6f};
    plate.Switch(false);
    wing.Wake();
    Run(0.5);
    car.Roll(60);
    Run(0.2);
    EXPECT_EQ(physics.InnerSteps(), 1) << "what hangs on a car is not near it";
    EXPECT_NEAR(loose.GetPose().position.z, car.Place().z - 3.2f, 1.5f);

    const Pose pose = loose.GetPose();
    wing.MoveTo(scene);
    SetWorldPose(wing, pose);
    plate.Switch(true);
    loose.kinematic = false;
    loose.mass = 10;
    loose.SetVelocity(car.body->VelocityAt(pose.position));
    float highest = 0;
    for (int i = 0; i < 100; ++i) {
        Run(Clock::Step);
        highest = std::max(highest, car.Place().y);
    }
    EXPECT_GT(loose.GetPose().position.z, pose.position.z + 20) << "it flies on";
    EXPECT_NEAR(loose.GetPose().position.y, 0.7f, 0.7f) << "and comes down, on the road or on the car";
    EXPECT_LT(highest, 1.2f);
    EXPECT_GT(car.Speed(), 40);
}

// A car carries one box for cars and one for walls; each has its own layer, also when it changes on the way.
TEST_F(Road, EachColliderHasItsOwnLayer) {
    Pave(Flat);
    constexpr int Shields = 3;
    physics.IgnoreLayers(Cars, Shields);
    Car standing = AddCar({0, 0, 20}), ghost = AddCar({0, 0, 0});
    Object& shield = ghost.body->Owner().AddSleeping(Name("Shield"));
    shield.layer = Shields;
    shield.Add<BoxCollider>().size = {3, 1, 9};
    shield.Wake();
    ghost.body->Owner().Get<BoxCollider>()->Switch(false);
    Run(0.2);
    ghost.Roll(50);
    Run(0.4);
    EXPECT_EQ(ghost.witness->entered, 0) << "through it";
    EXPECT_GT(ghost.Place().z, 12);
    shield.layer = Cars; // inside each other
    Run(0.1);
    const int entered = ghost.witness->entered;
    EXPECT_GT(entered, 0);
    shield.Get<BoxCollider>()->centre.z = 0.3f;
    shield.Get<BoxCollider>()->Changed();
    Run(Clock::Step);
    EXPECT_EQ(ghost.witness->entered, entered) << "the same touch goes on";
}

TEST_F(Road, WhatIsNoNumberIsRefusedOnce) {
    Pave(Flat);
    std::string errors;
    LogListener listener([&](Level, std::string_view text) { errors += std::string(text) + "\n"; });
    Car car = AddCar({0, 0, 0});
    const float none = std::numeric_limits<float>::quiet_NaN(),
                endless = std::numeric_limits<float>::infinity();
    car.Roll(50);
    car.body->AddForce({none, 0, 0});
    car.body->SetVelocity({0, endless, 0});
    car.body->Teleport({{0, none, 0}, {1, 0, 0, 0}});
    Run(0.1);
    EXPECT_EQ(errors, "Road/Car, Body: refused a force that is no number or beyond all measure\n");
    EXPECT_GT(car.Speed(), 45);
    car.body->drag = endless;
    Run(0.1);
    EXPECT_NEAR(car.Speed(), 0, 0.5f);
    car.body->drag = 0;
    car.body->Teleport({{0, 20'000, 0}, {1, 0, 0, 0}});
    physics.Save();
    Run(1);
    EXPECT_NEAR(car.body->Velocity().y, -14.2f, 0.5f) << "nothing sleeps up there";
    car.body->Owner().at = {0, 0.6f, 200}; // the object alone was moved
    car.body->SetVelocity({0, 0, 0});
    Run(1);
    EXPECT_NEAR(car.Place().z, 200, 0.5f);
    EXPECT_NEAR(car.Place().y, 0.6f, 0.1f);
}

TEST_F(Road, RaysFindLayersAndTextures) {
    Pave(Flat);
    const auto ground = physics.Ray({1, 5, 3}, {0, -1, 0}, 10, 1 << Ground);
    ASSERT_TRUE(ground);
    EXPECT_NEAR(ground->distance, 5, 0.05f);
    EXPECT_GT(ground->normal.y, 0.99f);
    EXPECT_FALSE(physics.Ray({1, 5, 3}, {0, -1, 0}, 10, 1 << Walls));
    EXPECT_FALSE(physics.Ray({1, 5, 3}, {0, -1, 0}, 4));

    Object& board = scene.AddSleeping(Name("Board"));
    board.at = {0, 10, 0};
    board.scale = Vec3(2);
    auto mesh = std::make_shared<CollisionMesh>();
    mesh->points = {{0, 0, 0}, {0, 0, 1}, {1, 0, 0}};
    mesh->corners = {0, 1, 2, 0, 1, 99}; // the second triangle has a corner that is not there
    mesh->textureCoordinates = {{0, 0}, {0, 1}, {1, 0}};
    board.Add<MeshCollider>().data = mesh;
    board.Wake();
    const auto hit = physics.Ray({0.5f, 20, 1}, {0, -1, 0}, 20);
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit->textureCoordinates.x, 0.25f, 0.01f);
    EXPECT_NEAR(hit->textureCoordinates.y, 0.5f, 0.01f);
}
} // namespace
