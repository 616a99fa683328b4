// Everybody asks for everything at any time, and half of it goes away meanwhile. No source may be lost.
#include "tests/game/presentation/sound/studio.h"

namespace {
class Wild : public Studio {
protected:
    List<Ref<Object>> owners;
    List<Ref<NoiseHandle>> handles;
    std::uint32_t Below(std::size_t end) { return static_cast<std::uint32_t>(world.random.Bits() % end); }
    float Odd() { // what careless code hands on
        constexpr float values[] = {0,
                                    1,
                                    0.5f,
                                    -1,
                                    3,
                                    1e30f,
                                    -1e30f,
                                    0.01f,
                                    std::numeric_limits<float>::quiet_NaN(),
                                    std::numeric_limits<float>::infinity()};
        return values[Below(std::size(values))];
    }
    const char* Id() {
        constexpr const char* ids[] = {"Hum", "Ping", "Engine", "Knock", "Nobody", "", "Broken", "Empty"};
        return ids[Below(std::size(ids))];
    }
    void Act();
    void Use(NoiseHandle& handle);
};

void Wild::Use(NoiseHandle& handle) {
    switch (Below(20)) {
    case 0:
        return void(handle.Noise(Id()));
    case 1:
        return void(handle.Volume(Odd()));
    case 2:
        return void(handle.Pitch(Odd()));
    case 3:
        return void(handle.Pan(Odd()));
    case 4:
        return void(handle.Track(owner));
    case 5:
        return void(handle.Place({Odd(), Odd(), Odd()}));
    case 6:
        return void(handle.SetParameter(Odd()));
    case 7:
        return void(handle.ModRange(Odd(), Odd()));
    case 8:
        return void(handle.Duck(Odd(), Odd()));
    case 9:
        return void(handle.Loop(Below(2)));
    case 10:
        return void(handle.Ramp(Odd()));
    case 11:
        return void(handle.Repeat());
    case 12:
        return void(handle.Pause());
    case 13:
        return void(handle.Resume());
    case 14:
        return handle.Stop();
    case 15:
        return handle.Decay(Odd());
    case 16:
        return handle.DecayAfter(Odd(), Odd());
    case 17:
        return handle.Release();
    default:
        return void(handle.Play());
    }
}

void Wild::Act() {
    const Ref<Object> any = owners.empty() ? Ref<Object>() : owners[Below(owners.size())];
    const Ref<NoiseHandle> handle = handles.empty() ? Ref<NoiseHandle>() : handles[Below(handles.size())];
    switch (Below(10)) {
    case 0:
        return owners.push_back(world.Scene().AddChild(Name("Wild")));
    case 1:
        return any ? any->Destroy() : void();
    case 2:
        return any ? handles.push_back(NoiseHandle::Obtain(*any, Id(), Below(2))) : void();
    case 3:
        return Hullabaloo::AutoPlay(Id(), Vec3(Odd(), 0, 1));
    case 4:
        return void(NoiseHandle::OneShot(Id()));
    default:
        return handle ? Use(*handle) : void();
    }
}

TEST_F(Wild, NoSourceIsLost) {
    Group("Hum", {"300", "200"}).looped = true;
    Group("Ping", {"500"}).instanceLimit = 2;
    Group("Knock", {"700"}).repetitions = 3;
    Group("Broken", {"nobody"});
    home.AddChild(Name("Empty")).Add<NoiseGroup>();
    NoiseGroup& engine = Group("Engine", {"300", "400", "500"});
    engine.usage = NoiseGroup::Usage::Parameterised;
    engine.looped = true;
    engine.threeD = 1;
    Listener({}, 0, 0);
    ASSERT_TRUE(mixer.OpenMemory(12));
    Begin(40, 20);
    for (int frame = 0; frame < 3000; ++frame) {
        for (int i = 0; i < 5; ++i)
            Act();
        if (frame == 1000) // somebody takes a variant, a group and a source away
            home.Child("Engine")->Child("400")->Destroy();
        if (frame == 1500)
            home.Child("Hum")->Destroy();
        if (frame == 2000)
            mixer.Close();
        ASSERT_TRUE(frame != 2500 || mixer.OpenMemory(12));
        Run(1);
        for (const float sample : mixer.HasDevice() ? mixer.Device().Render(1 / 50.f) : Wave())
            ASSERT_TRUE(std::abs(sample) < 20) << frame;
    }
    for (const Ref<Object>& each : owners)
        if (each)
            each->Destroy();
    NoiseHandle::OneShot("Ping").Play();
    Run(400);
    EXPECT_EQ(Busy(), 0);
    EXPECT_EQ(system.sources.size(), 40u);
}
} // namespace
