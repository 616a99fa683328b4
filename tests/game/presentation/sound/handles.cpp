#include "tests/game/presentation/sound/studio.h"

namespace {
TEST_F(Studio, AHandleOutlivesItsSounds) {
    Group("Ping", {"500"});
    Begin();
    NoiseHandle& handle = NoiseHandle::Obtain(owner, "Nobody", false).Volume(2);
    EXPECT_EQ(handle.GetVolume(), 1);
    EXPECT_EQ(Said("Unable to find noise: Nobody"), 1);
    handle.Noise("Ping").Pitch(2).Play();
    Run(20);
    EXPECT_TRUE(handle.Playing());
    Run(10);
    EXPECT_FALSE(handle.Valid()) << "half a second at twice the pitch";
    EXPECT_EQ(Busy(), 0);
    handle.Play();
    EXPECT_TRUE(handle.Playing());
    EXPECT_EQ(handle.source->pitch, 2) << "it remembers";
    handle.Decay(0);
    Run(20);
    EXPECT_EQ(Busy(), 1) << "a single sound ends by itself";
    Run(10);
    EXPECT_EQ(Busy(), 0);
    handle.Play().Repeat();
    Run(200);
    EXPECT_TRUE(handle.Playing());
    NoiseHandle::ReleaseNonPersistentSources();
    Run(5);
    EXPECT_EQ(Busy(), 0);
}

TEST_F(Studio, AnOwnerTakesItsSoundsAlong) {
    Group("Hum", {"300"}).looped = true;
    Begin();
    const Ref<NoiseHandle> playing = NoiseHandle::Obtain(owner, "Hum", false).Play();
    const Ref<NoiseHandle> waiting = NoiseHandle::Obtain(owner, "Hum", false);
    EXPECT_EQ(Busy(), 2);
    owner.Destroy();
    Run(2);
    EXPECT_EQ(Busy(), 1) << "what never began is given back at once, the other one fades";
    EXPECT_FALSE(playing || waiting) << "nobody can steer the next owner's sounds";
    Run(20);
    EXPECT_EQ(Busy(), 1);
    Run(10);
    EXPECT_EQ(Busy(), 0);
    Object& next = world.Scene().AddChild(Name("Next"));
    NoiseHandle::Obtain(next, "Hum", false);
    Run(1);
    EXPECT_EQ(system.handlesAllocated, 2) << "used again";
}

TEST_F(Studio, OneShotsRepeatAndFade) {
    NoiseGroup& knock = Group("Knock", {"500"});
    knock.repetitions = 3;
    knock.repetitionInterval = 0.5f;
    Begin();
    Hullabaloo::AutoPlay("Knock", Vec3(1, 2, 3));
    std::vector<int> starts;
    for (int frame = 0, before = 0; frame < 120; ++frame) {
        Run(1);
        int began = 0; // sources that started in this frame
        for (const Ref<NoiseSource>& source : system.allNoiseSources)
            began += source->noises && source->playingFor < 0.03f && source->Position() == Vec3(1, 2, 3);
        if (began > before)
            starts.push_back(frame);
        before = began;
    }
    EXPECT_EQ(starts, (std::vector<int>{0, 24, 49})) << "every half second";
    NoiseHandle& handle = NoiseHandle::Obtain(owner, "Knock", false).Ramp(0.2f).Play();
    const NoiseSource& source = *handle.source;
    Run(6);
    EXPECT_NEAR(source.decayModifier, 0.6f, 0.01f);
    handle.DecayAfter(0.2f, 0.1f);
    EXPECT_FALSE(handle.Valid()) << "let go, and fades by itself";
    Run(11);
    EXPECT_TRUE(source.noises);
    Run(6);
    EXPECT_FALSE(source.noises);
}

TEST_F(Studio, SoundsFollowWhatTheyBelongTo) {
    Group("Hum", {"300"}).looped = true;
    Begin();
    home.at = {100, 0, 0}; // wherever the sound system itself is
    owner.at = {10, 0, 0};
    owner.turn.y = 90;
    NoiseHandle& handle = NoiseHandle::Obtain(owner, "Hum", false).Track(owner, {0, 0, -2}, true).Play();
    Run(1);
    EXPECT_LT(glm::distance(handle.Position(), Vec3(8, 0, 0)), 0.001f);
    EXPECT_LT(glm::distance(Vec3(handle.source->sources[0]->Owner().Matrix()[3]), Vec3(8, 0, 0)), 0.001f);
    handle.Place({1, 2, 3});
    owner.at = {50, 0, 0};
    Run(1);
    EXPECT_EQ(handle.Position(), Vec3(1, 2, 3));
}

TEST_F(Studio, WithoutASoundSystemNothingFails) {
    NoiseHandle& handle = NoiseHandle::Obtain(owner, "Hum", false).Volume(0.5f).Play().Repeat();
    Hullabaloo::AutoPlay("Hum", owner);
    NoiseHandle::OneShot("Hum").Pitch(2).Play();
    Run(3);
    EXPECT_FALSE(handle.Valid());
    EXPECT_GE(Said("Hullabaloo not ready to make noise."), 1);
}
} // namespace
