// A square track with rounded corners and a pit lane along the straight with the finish line.
#include "engine/scene/world.h"
#include "game/car/environment.h"
#include "game/car/route/waypoint.h"
#include <gtest/gtest.h>

namespace {
class Track : public testing::Test {
protected:
    static constexpr float Half = 200; // from the middle to a straight
    World world;
    Object& scene = world.Scene().AddSleeping(Name("Track"));
    Object& ring = scene.AddSleeping(Name("Ring"));
    Object& lane = scene.AddSleeping(Name("PitLane"));

    static Waypoint& Add(Object& parent, Vec3 at, float turn, float depth) {
        Object& object = parent.AddSleeping(Name("Point"));
        object.at = at;
        object.turn.y = turn;
        object.scale.z = depth;
        return object.Add<Waypoint>();
    }
    // Clockwise, seen from above: each side has a point at its start, its middle and its end.
    void Build(bool withPits) {
        scene.Add<MRC::Environment>();
        const Vec3 forwards[] = {{0, 0, 1}, {1, 0, 0}, {0, 0, -1}, {-1, 0, 0}};
        for (int side = 0; side < 4; ++side)
            for (float along : {-150.0f, 0.0f, 150.0f}) {
                const Vec3 outwards = forwards[(side + 3) % 4];
                Waypoint& point = Add(ring, forwards[side] * along + outwards * Half, 90.0f * side, 100);
                point.isFinishLine = side == 0 && along == 0;
                point.leftExtent = -8;
                point.rightExtent = 5;
            }
        if (withPits) {
            Waypoint& entry = *ring.Children()[0]->Get<Waypoint>();
            Waypoint& exit = *ring.Children()[2]->Get<Waypoint>();
            Waypoint* last = nullptr;
            for (float z : {-100.0f, -50.0f, 50.0f, 100.0f}) {
                Waypoint& point = Add(lane, {-Half + 20, 0, z}, 0, 50);
                point.isPitLane = std::abs(z) < 60 && z < 0;
                (last ? last->next : entry.pitlane).dest = point;
                last = &point;
            }
            last->next.dest = exit;
        }
        scene.Wake();
        world.Frame(Clock::Step);
    }
};

TEST_F(Track, ACarKnowsWhereItIs) {
    Build(true);
    ASSERT_TRUE(Waypoint::track);
    const Circuit& track = *Waypoint::track;
    const float lap = static_cast<float>(track.Count());
    EXPECT_NEAR(MRC::Environment::inst->trackDistanceToWorldDistance, 4, 0.05f);

    const Vec3 start = track.GetTrackDist({-Half + 2, 0, 40}, {});
    EXPECT_NEAR(start.x, 2, 0.01f);
    EXPECT_NEAR(start.y, 10, 0.1f);
    EXPECT_NEAR(start.z, 2 / 5.0f, 0.01f);
    EXPECT_NEAR(track.GetTrackDist({-Half - 4, 0, -40}, {}).y, -10, 0.1f) << "behind the line";

    // Once round in steps of a car's length: the distance grows by a lap.
    Vec3 place = start;
    for (float along = start.y; along < start.y + lap; along += 1)
        place = track.GetTrackDist(track.GetPositionOnRoute(along, 0).position + Vec3(0, 1, 0), place);
    EXPECT_NEAR(track.GetTrackDist({-Half + 2, 0, 40}, place).y, start.y + lap, 0.1f);

    const Vec3 nowhere(std::numeric_limits<float>::quiet_NaN());
    EXPECT_EQ(track.GetTrackDist(nowhere, start), start) << "a lost car stays where it was";
}

TEST_F(Track, CornersBendAndStraightsDoNot) {
    Build(true);
    const Circuit& track = *Waypoint::track;
    EXPECT_NEAR(track.GetCurve(5), 0, 0.001f);
    const Vec3 corner = track.GetTrackDist({-Half * 0.9f, 0, Half * 0.9f}, {0, 45, 0});
    EXPECT_GT(track.GetCurve(corner.y), 0.3f) << "clockwise bends right";
    const RoutePoint ahead = track.GetPositionOnRoute(-1, 8);
    EXPECT_NEAR(ahead.position.z, 4, 0.1f);
    EXPECT_NEAR(ahead.across.x, 1, 0.001f);
    const RespawnPlace place = track.GetRespawnPosition(0);
    EXPECT_NEAR(place.position.x, -Half - 8, 0.01f) << "beside the wider edge";
    EXPECT_NEAR(place.position.y, 2, 0.01f);
    EXPECT_NEAR(place.forward.z, 1, 0.001f);
}

TEST_F(Track, ThePitLaneHasTheSameDistances) {
    Build(true);
    const Circuit &track = *Waypoint::track, &pit = *Waypoint::pit;
    ASSERT_EQ(track.Count(), pit.Count());
    EXPECT_GT(Waypoint::pitStartGrain, Waypoint::pitEndGrain) << "it crosses the finish line";
    EXPECT_GT(Waypoint::slowStartGrain, Waypoint::pitStartGrain);
    EXPECT_LT(Waypoint::slowEndGrain, Waypoint::pitEndGrain);
    const Vec3 inLane(-Half + 20, 0, 10);
    EXPECT_NEAR(pit.GetTrackDist(inLane, {}).x, 0, 0.1f);
    EXPECT_NEAR(track.GetTrackDist(inLane, {}).x, 20, 0.1f);
    EXPECT_NEAR(pit.GetTrackDist(inLane, {}).y, track.GetTrackDist(inLane, {}).y, 4);
}

TEST_F(Track, WithoutPitsBothWaysAreOne) {
    Build(false);
    const Circuit& pit = *Waypoint::pit;
    EXPECT_EQ(Waypoint::pitStartGrain, pit.Count() - 1);
    EXPECT_EQ(Waypoint::pitEndGrain, 0);
    EXPECT_NEAR(pit.GetTrackDist({-Half, 0, 40}, {}).y, 10, 0.1f);
    ring.Children()[1]->Destroy();
    scene.Destroy();
    world.Frame(Clock::Step);
    EXPECT_FALSE(Waypoint::track) << "it goes with its scene";
}
} // namespace
