// Which variant plays, how variants blend, who is heard when there are too many.
#include "tests/game/presentation/sound/studio.h"

namespace {
// A second sound of the group begins when the first has ended; names the clips.
std::string Order(Hullabaloo& system, const char* id, int times) {
    std::string order;
    for (int i = 0; i < times; ++i) {
        const Ref<NoiseSource> source = Hullabaloo::Noise(id);
        order += source->sources[0]->clip.name.Text() + " ";
        system.Release(*source);
    }
    return order;
}

TEST_F(Studio, AGroupChoosesItsVariants) {
    Group("Steps", {"100", "200", "300"});
    Group("Coin", {"400", "500"}).usage = NoiseGroup::Usage::Random;
    Group("Alone", {"600"}).usage = NoiseGroup::Usage::Random;
    Group("Empty", {""});
    Begin();
    EXPECT_EQ(Order(system, "Steps", 4), "200 300 100 200 ");
    EXPECT_EQ(Order(system, "Coin", 4), "500 400 500 400 ") << "never the same again";
    EXPECT_EQ(Order(system, "Alone", 2), "600 600 ");
    EXPECT_EQ(system.library.at("200"), system.library.at("Steps")) << "a clip finds its group";
    EXPECT_EQ(Said("Noise  has not been assigned a clip!"), 1);
}

TEST_F(Studio, AParameterBlendsVariants) {
    NoiseGroup& engine = Group("Engine", {"300", "400", "500"});
    engine.usage = NoiseGroup::Usage::Parameterised;
    engine.blendCompensation = 1;
    engine.looped = true;
    const float windows[][3] = {{0, 0, 0.5f}, {0, 0.5f, 1}, {0.5f, 1, 1}};
    for (std::size_t i = 0; i < 3; ++i) {
        Noise& noise = *home.GetAll<Noise>(Among::All)[i];
        noise.min = windows[i][0], noise.peak = windows[i][1], noise.max = windows[i][2];
        noise.pitchReference = 0.5f;
    }
    Begin();
    NoiseHandle& handle = NoiseHandle::Obtain(owner, "Engine", false).SetParameter(0.25f).Play();
    Run(1);
    const auto& voices = handle.source->sources;
    EXPECT_EQ(Vec3(voices[0]->volume, voices[1]->volume, voices[2]->volume), Vec3(0.5f, 0.5f, 0));
    EXPECT_TRUE(voices[2]->mute);
    EXPECT_EQ(voices[0]->pitch, 0.5f);
    Noise equal;
    equal.min = equal.peak = equal.max = 1;
    EXPECT_EQ(equal.WeightAt(1), 0);
}

TEST_F(Studio, OnlySoManyOfAGroupAreHeard) {
    struct {
        int limit;
        std::vector<float> volumes, heard;
    } cases[] = {
        {1, {0.5f, 1, 0.5f}, {1, 0, 0}},
        {2, {1, 1, 1}, {1, 0, 0}},
        {2, {1, 0.5f, 0.25f}, {1, 1 / 3.f, 0}}, // the last one fades against the first that is not heard
        {3, {1, 1, 1}, {1, 1, 1}},
        {0, {1, 1, 1}, {1, 1, 1}},
    };
    NoiseGroup& master = Group("Cars", {"100"});
    NoiseGroup& group = Group("Car", {"300"});
    group.masterInstanceGroup = master;
    group.looped = true;
    Listener({}, 0, 0);
    Begin();
    for (const auto& [limit, volumes, heard] : cases) {
        master.instanceLimit = limit;
        std::vector<NoiseHandle*> handles;
        for (const float volume : volumes)
            handles.push_back(&NoiseHandle::Obtain(owner, "Car", false).Volume(volume).Play());
        Run(1);
        std::vector<float> shares;
        for (NoiseHandle* handle : handles) {
            shares.push_back(handle->source->instanceLimitedVolume);
            handle->Stop();
        }
        std::ranges::sort(shares, std::greater()); // among equals anybody may be the one
        EXPECT_EQ(shares, heard) << limit;
    }
}

TEST_F(Studio, WhatIsFarCountsLess) {
    NoiseGroup group;
    group.minRange = 10, group.maxRange = 110;
    group.rolloff.keys = {{0, 1}, {100, 0.5f}};
    struct {
        Falloff mode;
        float distance, share;
    } cases[] = {
        {Falloff::Logarithmic, 40, 0.25f}, {Falloff::Logarithmic, 0, 1}, {Falloff::Linear, 60, 0.5f},
        {Falloff::Linear, 5, 1},           {Falloff::Custom, 50, 0.75f}, {Falloff::Linear, 110, 0},
    };
    for (const auto& [mode, distance, share] : cases) {
        group.rolloffMode = mode;
        EXPECT_FLOAT_EQ(group.SignificanceAt(distance, Vec2(1)), share) << distance;
    }
    group.rolloffMode = Falloff::Logarithmic;
    group.minRange = 0;
    EXPECT_EQ(group.SignificanceAt(0, Vec2(1)), 1) << "at the very ear";
}

TEST_F(Studio, TakenSourcesComeBack) {
    Group("Click", {"500"});
    Group("Hum", {"300"}).looped = true;
    Begin(4, 6);
    for (int i = 0; i < 10; ++i) // more than there are voices, and some that are refused
        Hullabaloo::AutoPlay(i % 2 ? "Hum" : "Click");
    EXPECT_EQ(Busy(), 4);
    EXPECT_EQ(system.sources.size(), 0u);
    EXPECT_EQ(Said("Attempting to play an unattended looping Noise."), 3);
    EXPECT_FALSE(Hullabaloo::Noise("Click")) << "no voice: the same answer as for an empty pool";
    Run(52);
    EXPECT_EQ(Busy(), 0) << "a second later all have ended";
    EXPECT_EQ(system.sources.size(), 4u);
    system.audioSourceCount = 4;
    std::vector<Ref<NoiseSource>> taken;
    for (int i = 0; i < 4; ++i)
        taken.push_back(Hullabaloo::Noise("Click"));
    system.noiseSourcePool.clear();
    EXPECT_FALSE(Hullabaloo::Noise("Click"));
    EXPECT_EQ(Said("Sound pool has run out of noise sources."), 1);
}
} // namespace
