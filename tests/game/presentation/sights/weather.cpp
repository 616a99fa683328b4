// Rain, marks and skies, without a picture.
#include "engine/scene/world.h"
#include "engine/stage/stage.h"
#include "game/car/environment.h"
#include "game/presentation/sights/rain_maker.h"
#include "game/presentation/sights/skidmarks.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/race.h"
#include <gtest/gtest.h>

namespace {
TEST(Weather, ANewOneBeginsWhereTheLastWasHeading) {
    using enum TrackWeather::Weather;
    TrackWeather::PushWeather(Sunny, Sunny);
    TrackWeather::PushWeather(Sunny, Overcast);
    TrackWeather::feed_blend = 0.4f;
    TrackWeather::PushWeather(HeavyCloud, HeavyCloud);
    World world;
    const TrackWeather& weather = world.Scene().AddChild(Name("Weather")).Add<TrackWeather>();
    world.Frame(0.02);
    EXPECT_TRUE(weather.From(Sunny, Overcast) && weather.To(HeavyCloud, HeavyCloud));
    EXPECT_EQ(weather.blend, 0);

    const struct {
        TrackWeather::Weather from, to;
        float place; // a quarter of the way, in texels
    } changes[] = {{Sunny, Overcast, 0.25f},       {Overcast, HeavyCloud, 1.25f},
                   {HeavyCloud, Sunny, 2.25f},     {Sunny, HeavyCloud, 2.75f},
                   {Overcast, Sunny, 0.75f},       {HeavyCloud, Overcast, 1.75f},
                   {HeavyCloud, HeavyCloud, 2.0f}, {Sunny, Sunny, 0}};
    for (const auto& change : changes)
        EXPECT_NEAR(TrackWeather::SkyCoordinate(change.from, change.to, 0.25f), (change.place + 0.5f) / 16,
                    1e-5f)
            << change.from << " to " << change.to;
    EXPECT_EQ(TrackWeather::Gloom(Sunny, HeavyCloud, 0.25f, 0), 0.5f);
    EXPECT_EQ(TrackWeather::Gloom(Overcast, HeavyCloud, 0, 1), 2) << "it rains from dark clouds only";
    TrackWeather::PushWeather(Sunny, Sunny);
    TrackWeather::PushWeather(Sunny, Sunny);
}

TEST(Rain, GrowsByAGrainForEachLoopThatFalls) {
    World world;
    MRC::Environment place; // asked for its rain alone
    MRC::Environment::inst = &place;
    place.rainRate = 0.5f;
    Object& object = world.Scene().AddSleeping(Name("Rain"));
    RainMaker& rain = object.Add<RainMaker>();
    rain.bounds = {50, 200, 50};
    rain.loopLength = 20;
    rain.velocity.y = 40;
    rain.referenceCamera = world.Scene().AddChild(Name("Eye")).Add<Camera>();
    object.Wake();
    const auto pass = [&](double seconds) {
        for (; seconds > 0.001; seconds -= 0.1)
            world.Frame(0.1);
    };
    pass(0.1);
    EXPECT_EQ(rain.currentGrain, 2) << "of ten, at half the rain: it counts squared";
    EXPECT_FLOAT_EQ(rain.renderProportion, 0.2f);
    place.rainRate = 1;
    pass(1); // two loops
    EXPECT_EQ(rain.currentGrain, 4);
    pass(6);
    EXPECT_EQ(rain.currentGrain, 10);
    EXPECT_FLOAT_EQ(rain.renderProportion, 1);
    rain.referenceCamera->Switch(false);
    pass(0.1);
    EXPECT_FALSE(object.Get<Shape>()->On()) << "nobody looks";
}

// The paper writes about the race that was driven, though cars roll on in what comes down behind the flag.
TEST(Rain, CountsUntilTheFlag) {
    World world;
    MRC::Environment& place = world.Scene().AddChild(Name("Environment")).Add<MRC::Environment>();
    world.Frame(0.02);
    TWK::RaceWet = 0;
    for (const int over : {1, 0}) {
        TWK::ChallengeEventOver = over;
        place.rainRate = 1;
        world.Frame(0.02);
        EXPECT_EQ(std::pair(TWK::RaceWet > 0, TWK::MaxRainRate > 0), std::pair(over == 0, over == 0));
    }
}

TEST(Skidmarks, AreARing) {
    World world;
    Skidmarks& marks = world.Scene().AddChild(Name("Marks")).Add<Skidmarks>();
    const Vec3 up(0, 1, 0);
    EXPECT_EQ(marks.AddSkidMark({0, 0, 0}, up, -1, -1), -1);
    const int first = marks.AddSkidMark({0, 0, 0}, up, 0.5f, -1);
    EXPECT_EQ(marks.AddSkidMark({0, 0, 0.2f}, up, 0.5f, first), first) << "too close for another section";
    const int second = marks.AddSkidMark({0, 0, 1}, up, 2, first);
    EXPECT_EQ(marks.Section(second).Colour.a, 1);
    EXPECT_NEAR(glm::distance(marks.Section(second).Posl, marks.Section(second).Posr), 0.5f, 1e-5f);
    EXPECT_EQ(marks.Section(first).Posl.x, marks.Section(second).Posl.x)
        << "the beginning gets its edges late";
    int last = second;
    for (int i = 2; i < Skidmarks::MAX_MARKS + 5; ++i)
        last = marks.AddSkidMark({0, 0, i}, up, 1, last);
    EXPECT_EQ(last, 4) << "the newest take the places of the oldest";
    world.Frame(0.02);
    EXPECT_EQ(marks.Owner().Get<Shape>()->GetMesh()->points.size(), 4u * Skidmarks::MAX_MARKS);
}
} // namespace
