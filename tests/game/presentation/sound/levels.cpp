// Levels, listeners and music.
#include "game/tweaks/settings.h"
#include "tests/game/presentation/sound/studio.h"

namespace {
TEST_F(Studio, DampersMoveTheLevels) {
    Hullabaloo::volumesReady = false;
    Begin();
    EXPECT_EQ(mixer.Level("MusicVolume"), -80) << "until the player's volumes are known";
    Hullabaloo::VolumesReady();
    Run(1);
    for (const char* parameter : {"MusicVolume", "InterfaceVolume", "GameVolume"})
        EXPECT_EQ(mixer.Level(parameter), 0);
    TWK::MusicVolume = 0.5f;
    Hullabaloo::DampGamePush(0, 1);
    Run(1);
    EXPECT_FLOAT_EQ(mixer.Level("MusicVolume"), -5);
    EXPECT_EQ(mixer.Level("GameVolume"), -80);
    const TimeHold pause = world.clock.Hold();
    Hullabaloo::DampGamePop(0.5f);
    Run(1);
    EXPECT_EQ(Hullabaloo::gameDamper.current, 1) << "as it was before the push";
    Hullabaloo::DampGame(0, 0.5f);
    Hullabaloo::DampGamePop(1);
    Run(2);
    EXPECT_EQ(Hullabaloo::gameDamper.current, 0.25f) << "also in a pause; the pop had nothing to restore";
}

TEST_F(Studio, MusicMakesWay) {
    NoiseGroup &horn = Group("Horn", {"500"}), &song = Group("Song", {"300"});
    horn.duckMusic = song.duckMusic = 1;
    song.mixer = Output::Music;
    horn.mixer = Output::Interface;
    horn.duckDuration = 0.1f;
    Begin();
    NoiseHandle::Obtain(owner, "Song", false).Play();
    Run(2);
    EXPECT_EQ(system.duckMusic, 0) << "not for music";
    TWK::InterfaceVolume = 0.5f; // a horn that is turned down asks for less
    NoiseHandle::Obtain(owner, "Horn", false).Play();
    Run(1);
    EXPECT_EQ(system.duckMusic, 0.5f);
    Run(55);
    EXPECT_NEAR(system.duckMusic, 0.5f * std::pow(0.95f, 60 * 51 / 50.f), 0.002f);
}

TEST_F(Studio, TheMostImportantListenerOfAPlayerCounts) {
    Begin();
    Hullabalistener& car = Listener({5, 0, 0}, 0, 2);
    Listener({9, 0, 0}, 0, 1);
    Listener({7, 0, 0}, 0, 2);
    Run(1);
    EXPECT_FLOAT_EQ(Hullabaloo::SquaredDistanceToListener({5, 3, 0}), 9);
    EXPECT_FALSE(Hullabaloo::multiListenerMode);
    Listener({100, 0, 0}, 1, 0);
    Run(1);
    EXPECT_TRUE(Hullabaloo::multiListenerMode);
    EXPECT_FLOAT_EQ(Hullabaloo::SquaredDistanceToListener({98, 0, 0}), 4) << "to the nearest player";
    car.Owner().Destroy();
    Run(2);
    EXPECT_FLOAT_EQ(Hullabaloo::SquaredDistanceToListener({7, 0, 0}), 0);
}

TEST_F(Studio, WithTwoPlayersOnlyDistanceIsHeard) {
    NoiseGroup& hum = Group("Hum", {"300"});
    hum.looped = true;
    hum.threeD = 1;
    hum.maxRange = 50;
    for (const char* name : {"One", "Other"})
        (system.liveListener ? system.altListener : system.liveListener) =
            home.AddChild(Name(name)).Add<Ear>();
    system.altListener->Switch(false);
    ASSERT_TRUE(mixer.OpenMemory());
    Begin();
    Listener({20, 0, 0}, 0, 0);
    NoiseHandle& handle = NoiseHandle::Obtain(owner, "Hum", false).Place({0, 0, 0}).Play();
    Settle();
    const Wave alone = Hear(0.3f);
    EXPECT_GT(Loudness(alone, 0), 2 * Loudness(alone, 1)) << "on the left of the only one";
    Listener({-500, 0, 0}, 1, 0);
    Hear(0.1f);
    const Wave both = Hear(0.3f);
    EXPECT_NEAR(Loudness(both, 0), Loudness(both, 1), 0.05f * Loudness(both, 0));
    handle.Place({-500, 0, 49});
    Hear(0.1f);
    EXPECT_LT(Loudness(Hear(0.3f), 0), 0.1f * Loudness(both, 0)) << "the same is far from both";
}

TEST_F(Studio, MusicBlendsFromOneToTheNext) {
    Group("MusicGame", {"300", "400"}).mixer = Output::Music;
    Group("MusicUI", {"500"}).mixer = Output::Music;
    HBMusic& music = home.Add<HBMusic>();
    HBRelay& relay = owner.Add<HBRelay>();
    relay.Music("MusicGame");
    EXPECT_EQ(music.cachedCategory, "None");
    Begin();
    Run(1);
    EXPECT_EQ(music.cachedCategory, "MusicGame") << "as soon as there is a player";
    music.Segue("MusicGame");
    EXPECT_EQ(Said("Segue music from"), 1) << "it plays already";
    const Sound first = music.handle->source->sources[0]->clip;
    Run(55);
    EXPECT_TRUE(music.handle->Playing());
    EXPECT_NE(music.handle->source->sources[0]->clip, first) << "the next piece when one has ended";
    music.Segue("MusicUI");
    Run(25);
    EXPECT_EQ(Busy(), 2) << "one comes, one goes";
    music.OnFocus();
    EXPECT_EQ(Said("Segue music from None to MusicUI"), 1);
    music.Decay();
    Run(60);
    EXPECT_EQ(Busy(), 0);
}

TEST_F(Studio, TwoTracksTakeTurns) {
    BGMusicSelector& selector = owner.Add<BGMusicSelector>();
    for (Ref<Voice>* track : {&selector.Track1, &selector.Track2}) {
        *track = owner.Add<Voice>();
        (*track)->clip = {Name("500")};
    }
    std::vector<int> order;
    for (int i = 0; i < 250; ++i) {
        Run(1);
        EXPECT_FALSE(selector.Track1->Playing() && selector.Track2->Playing());
        if (order.empty() || order.back() != selector.TrackHistory)
            order.push_back(selector.TrackHistory);
    }
    EXPECT_GE(order.size(), 4u) << "each follows soon after the other";
}
} // namespace
