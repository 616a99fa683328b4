// What volumes beside the track and steep roads correct.
#include "game/car/nudges.h"
#include "engine/scene/world.h"
#include "game/car/environment.h"
#include "game/car/parts/track_distance_counter.h"
#include <gtest/gtest.h>

namespace {
TEST(Nudges, NobodyLosesGroundAtAVolume) {
    World world;
    Object& scene = world.Scene().AddSleeping(Name("Track"));
    const Ref<MRC::Environment> before = std::exchange(MRC::Environment::inst, scene.Add<MRC::Environment>());
    MRC::Environment::inst->trackLength = 1000;
    NudgeTrackPosition& volume = scene.Add<NudgeTrackPosition>();
    volume.nudgeTo = 150;
    Object& car = scene.AddChild(Name("Car"));
    TrackDistanceCounter& counter = car.Add<TrackDistanceCounter>();
    Collider& wing = car.AddChild(Name("Wing")).Add<BoxCollider>();
    for (const auto& [driven, counts] :
         {std::pair(100.0f, 150.0f), {1120, 1150}, {160, 160}, {700, 1150}}) { // the last one: a lap later
        counter.racePosition.y = driven;
        volume.OnTriggerEnter(wing, wing);
        EXPECT_EQ(counter.racePosition.y, counts) << driven;
    }
    MRC::Environment::inst = before;
}

TEST(Nudges, ABoxMovesForwardUphill) {
    World world;
    Object& car = world.Scene().AddSleeping(Name("Car"));
    FudgeWorldCollider& fudge = car.Add<FudgeWorldCollider>();
    BoxCollider& box = car.Add<BoxCollider>();
    fudge.collider = box;
    for (const auto& [degrees, forward] : {std::pair(-20.0f, 0.5f), {20, -0.5f}, {0, 0}}) { // turned about x
        car.turn.x = degrees;
        fudge.OnStep();
        EXPECT_NEAR(box.centre.z, forward, 0.001f) << degrees;
    }
}
} // namespace
