#include "engine/stage/camera.h"
#include "engine/stage/stage.h"
#include "game/car/route/waypoint.h"
#include "game/core/flow/ready.h"
#include "game/presentation/hud/car_blip.h"
#include "game/presentation/hud/hud_map.h"
#include "game/presentation/hud/location_tracker.h"
#include "game/presentation/hud/map_frame.h"
#include "game/presentation/hud/track_map.h"
#include "game/presentation/track_speeds.h"
#include "tests/game/presentation/hud/display.h"

namespace {
// 400 units along x, 100 along z.
std::unique_ptr<Circuit> Rectangle() {
    const Vec3 corners[] = {{0, 5, 0}, {400, 5, 0}, {400, 5, 100}, {0, 5, 100}};
    auto circuit = std::make_unique<Circuit>(40);
    for (int i = 0; i < 40; ++i)
        circuit->points[static_cast<std::size_t>(i)] =
            Mix(corners[i / 10], corners[(i / 10 + 1) % 4], static_cast<float>(i % 10) / 10);
    circuit->ComputeDistsAndDeltas();
    return circuit;
}

TEST(Map, ShowsTheLongestExtentUpright) {
    const MapFrame frame = MapFrame::Of(Rectangle()->points);
    EXPECT_NEAR(frame.length, std::hypot(400, 100), 0.01f);
    const float angle = glm::radians(frame.angle);
    const auto onMap = [&](Vec3 point) { // as the canvas turns it
        const Vec2 at = frame.Place(point);
        return Vec2(at.x * std::cos(angle) - at.y * std::sin(angle),
                    at.x * std::sin(angle) + at.y * std::cos(angle));
    };
    const Vec2 one = onMap({0, 5, 0}), other = onMap({400, 5, 100});
    EXPECT_NEAR(one.x, other.x, 0.001f);
    EXPECT_NEAR(std::abs(one.y - other.y), 1, 0.001f);
    EXPECT_LT(one.x, -0.1f) << "a long track keeps to the left edge";
    EXPECT_EQ(MapFrame::Of({Vec3(3)}).length, 1) << "nothing to show";
}

TEST(Map, AStripLiesOnTheRoadAndKnowsItsSpeeds) {
    World world;
    TrackMap& map = world.Scene().AddSleeping(Name("Map")).Add<TrackMap>();
    map.trackWidth = 2;
    const auto circuit = Rectangle();
    TrackSpeeds speeds;
    speeds.empty.assign(40, 102);
    speeds.half = speeds.full = speeds.empty;
    const auto whole = map.GenerateMesh(*circuit, &speeds);
    ASSERT_EQ(whole->points.size(), 82u);
    EXPECT_EQ(whole->corners.size(), 240u);
    EXPECT_EQ(whole->points[2].at, Vec3(40, -2, -5)) << "height along -z";
    EXPECT_EQ(whole->points[3].at, Vec3(40, 2, -5));
    EXPECT_EQ(whole->points[0].colour, glm::u8vec4(102, 102, 102, 255));
    const float turns = whole->points.back().texture.x;
    EXPECT_FLOAT_EQ(turns, std::floor(turns)) << "the pattern closes";
    const auto part = map.GenerateMesh(*circuit, nullptr, 35, 5);
    ASSERT_EQ(part->points.size(), 22u);
    EXPECT_EQ(part->points[0].colour.a, 0);
    EXPECT_EQ(part->points[10].colour.a, 60);
}

TEST(Map, AdvisesByPlaceAndFuel) {
    TrackSpeeds speeds;
    EXPECT_EQ(speeds.At(7, 20), 300) << "nothing is known";
    speeds.empty = {100, 110};
    speeds.half = {80, 90};
    speeds.full = {60, 70};
    const std::tuple<float, float, float> rows[] = {
        {0, 0, 100}, {0, 55, 80}, {0, 110, 60}, {0, 200, 60}, {1, 27.5f, 100}, {-1, 0, 110}, {5, 82.5f, 80}};
    for (const auto& [place, fuel, speed] : rows)
        EXPECT_FLOAT_EQ(speeds.At(place, fuel), speed) << place << " " << fuel;
}

// ---- cars ----

class Blips : public Display {
protected:
    CarBlip& blips = screen.Add<CarBlip>();
    Vehicle &ahead = AddCar("ONE"), &behind = AddCar("TWO");

    Blips() {
        Waypoint::track = Rectangle();
        screen.Add<HUDMap>();
        blips.racingContext = context;
        blips.carIconTemplate = Sign("behind");
        blips.thisPlayerCarIconTemplate = Sign("own");
        blips.inFrontSprite = "front";
        blips.behindSprite = "behind";
        context.vehicle->racingContext = context;
        ahead.trackCounter->racePosition.y = 700;
        DriveTo(0.5f);
        ahead.pose.position = {400, 0, 100};
        for (Vehicle* car : {context.vehicle.Get(), &ahead, &behind})
            tracker.Register(*car);
        ReadySteady::Reset("R_");
    }
    ~Blips() override { Waypoint::Forget(); }
    Ref<Object> Sign(const char* sprite) {
        Object& sign = asleep.AddSleeping(Name(sprite));
        sign.Add<Rect>();
        sign.Add<Image>().sprite = sprite;
        return sign;
    }
    std::string Signs() {
        std::string all;
        for (const Ref<Image>& image : screen.GetAll<Image>())
            all += image->sprite + (image->Owner().Get<Rect>()->alpha > 0 ? " " : "? ");
        return all;
    }
};

TEST_F(Blips, TellWhoIsAhead) {
    screen.Wake();
    Run(0.1);
    EXPECT_EQ(Signs(), "behind front own ") << "from below";
    const Vec2 place = screen.GetAll<Image>()[1]->Owner().Get<Rect>()->position;
    const float apart = glm::length(place - screen.GetAll<Image>()[0]->Owner().Get<Rect>()->position);
    EXPECT_NEAR(apart, 250, 1) << "at the ends of the track, and of its map";
    behind.trackCounter->racePosition.y = 800;
    ahead.hidden = true;
    Run(0.1);
    EXPECT_EQ(Signs(), "front? front own ");
    tracker.Unregister(ahead);
    Run(0.1);
    EXPECT_EQ(Signs(), "front own ");
}
} // namespace
