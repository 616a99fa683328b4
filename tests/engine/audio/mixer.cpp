/*
 * Plays voices into memory and judges them by measuring loudness and pitch of what comes out. Each
 * test opens the mixer, lets Sing place looping tones, calls Settle until they have been made, and
 * then takes stretches of sound with Hear. After a change a first stretch is often thrown away, so
 * that the transition is not measured. One test also runs without a device, to compare when voices
 * end.
 */
#include "engine/base/log.h"
#include "tests/engine/audio/room.h"

namespace {
TEST_F(Listening, AVoiceIsHeardWhereItIsAndAsHighAsItIs) {
    ASSERT_TRUE(mixer.OpenMemory());
    Voice& voice = Sing("440", {-5, 0, 0}, 1);
    Settle();
    Wave heard = Hear(0.5f);
    EXPECT_GT(Loudness(heard, 0), 2 * Loudness(heard, 1)) << "on the left";
    EXPECT_NEAR(Pitch(heard), 440, 4);
    voice.pitch = 1.5f;
    voice.Owner().at = {20, 0, 0};
    Hear(0.5f);
    heard = Hear(0.5f);
    EXPECT_GT(Loudness(heard, 1), 2 * Loudness(heard, 0)) << "on the right";
    EXPECT_NEAR(Pitch(heard), 660, 4);
    // The voice is at x = 20, to the right; an ear turned by 180 degrees has it on its left.
    Object& head = world.Scene().AddChild(Name("Head"));
    head.turn.y = 180;
    head.Add<Ear>();
    Hear(0.2f);
    heard = Hear(0.2f);
    EXPECT_GT(Loudness(heard, 0), 2 * Loudness(heard, 1)) << "the head has turned";
    // Falling in a straight line to nothing at 100, the ratio is (100 - 60.4) / (100 - 20) =
    // 0.495.
    voice.Owner().at = {60.4f, 0, 0};
    Hear(0.5f);
    EXPECT_NEAR(Loudness(Hear(0.2f), 0) / Loudness(heard, 0), 0.5f, 0.05f) << "on the straight line to 100";
    voice.Stop();
    Hear(0.1f);
    EXPECT_EQ(Loudness(Hear(0.1f), 0), 0);
}

TEST_F(Listening, WhoComesNearSoundsHigher) {
    ASSERT_TRUE(mixer.OpenMemory());
    Voice& voice = Sing("400", {0, 0, 300}, 1);
    voice.farthest = 1000;
    Settle();
    Wave heard;
    // The voice comes nearer by 50 a second. Only the second half is kept, when the pitch has
    // settled. The Doppler factor c / (c - v) with c = 495 and v = 50 gives about 445.
    for (int i = 0; i < 120; ++i) {
        voice.Owner().at.z -= 50 / 60.f;
        const Wave part = Hear(1 / 60.f);
        if (i >= 60)
            heard.insert(heard.end(), part.begin(), part.end());
    }
    EXPECT_NEAR(Pitch(heard), 400 * 495 / 445., 4);
}

TEST_F(Listening, TheLoudestGetTheSeats) {
    ASSERT_TRUE(mixer.OpenMemory(2));
    // Three voices for two seats: faint, the quietest, gets none until the others stop.
    Voice &faint = Sing("300"), &loud = Sing("500"), &second = Sing("700");
    faint.volume = 0.1f;
    second.volume = 0.5f;
    Settle(2);
    EXPECT_EQ(mixer.Heard(), 2);
    loud.Stop();
    second.Stop();
    Hear(0.1f);
    Settle();
    EXPECT_NEAR(Pitch(Hear(0.5f)), 300, 4) << "it went on unheard";
    mixer.SetLevel("GameVolume", -80);
    faint.output = Output::Game;
    Hear(0.1f);
    EXPECT_EQ(mixer.Heard(), 0) << "what nobody hears costs nothing";
}

// Two loops of one engine, recorded at different revs: their waves must lie on each other for ever, also when
// one of them was silent for a while. The device rounds their pitches, each its own way.
TEST_F(Listening, LoopsSwingTogether) {
    ASSERT_TRUE(mixer.OpenMemory());
    Voice &low = Sing("300"), &high = Sing("400");
    // Both tones end at 1234.5 swings a second, so any beat between them comes from drift.
    low.pitch = 1234.5f / 300;
    high.pitch = 1234.5f / 400;
    Settle(2);
    const float together = Loudness(Hear(1), 0);
    high.volume = 0;
    // The comma throws away the first tenth, in which high fades out, and measures the second
    // after it.
    const float alone = Loudness((Hear(0.1f), Hear(1)), 0);
    // Equal waves in step add up to twice the loudness of one; shifted against each other they
    // would give less.
    EXPECT_NEAR(together, 2 * alone, 0.02f * alone);
    high.volume = 1;
    for (int i = 0; i < 20; ++i) {
        Hear(1);
        EXPECT_NEAR(Loudness(Hear(0.1f), 0), together, 0.05f * together) << i;
    }
}

TEST_F(Listening, EverythingEndsInTheSameFrameWithoutADevice) {
    std::string ends[2];
    for (const bool device : {false, true}) {
        ASSERT_TRUE(!device || mixer.OpenMemory());
        Voice& voice = Sing("500");
        voice.loop = false;
        // A second at this pitch lasts 0.4, which is 24 frames. The pause from frame 6 to 12 puts
        // the end off and uses nothing up.
        voice.pitch = 2.5f;
        for (int i = 0; i < 60; ++i) {
            if (i == 6)
                voice.Pause();
            if (i == 12)
                voice.Resume();
            // Frames alone, without rendering, so the end must follow from the world's time.
            world.Frame(1 / 60.);
            ends[device] += voice.Playing() ? 'x' : '.';
        }
    }
    EXPECT_EQ(ends[0], "xxxxxx......xxxxxxxxxxxxxxxxxxx" + std::string(29, '.'));
    EXPECT_EQ(ends[0], ends[1]);
}

TEST_F(Listening, WhatIsBrokenIsSaidOnceAndSilent) {
    // Three kinds of failure: no recipe, a recipe that throws, and one whose samples are not
    // numbers. The last is silenced without a line in the log.
    mixer.sounds.book = [](std::string_view name) -> Recipe {
        if (name == "broken")
            return {1, []() -> Wave { throw Fault("no such pipe"); }};
        return name == "odd" ? Recipe{1, [] { return Wave(SoundRate, std::nanf("")); }} : Recipe();
    };
    std::vector<std::string> lines;
    const LogListener listener([&](Level, std::string_view line) { lines.emplace_back(line); });
    ASSERT_TRUE(mixer.OpenMemory());
    for (const char* name : {"nobody", "nobody", "broken", "broken", "odd"})
        Sing(name);
    Settle();
    for (float sample : Hear(0.5f))
        ASSERT_EQ(sample, 0);
    EXPECT_EQ(lines,
              (std::vector<std::string>{"there is no sound 'nobody'", "sound 'broken': no such pipe"}));
}
} // namespace
