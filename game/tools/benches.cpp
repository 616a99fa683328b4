#include "game/tools/benches.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "engine/scene/pose.h"
#include "engine/scene/world.h"
#include "engine/stage/camera.h"
#include "game/core/data/player_file.h"
#include "game/core/flow/failsafe.h"
#include "game/core/tools/collections.h"
#include "game/input/players.h"

void BenchSwitch::Describe(Type<BenchSwitch>& type) {
    type.field("bench", &BenchSwitch::bench).operation("Toggle", &BenchSwitch::Toggle);
}

// ---- chance and lists ----

void ChanceTest::OnCreated() {
    double odds = 1;
    for (std::size_t i = oddsOfAOne.size(); i-- > 0;)
        oddsOfAOne[i] = static_cast<float>(odds *= 0.999999);
}

void ChanceTest::OnFrame() {
    constexpr int Generations = 1000; // a frame
    const int all = static_cast<int>(oddsOfAOne.size());
    Random& dice = Owner().InWorld().dice;
    for (int i = 0; i < Generations && ones < all; ++i) {
        ++generations;
        while (ones < all && dice.Between(0, 1) >= oddsOfAOne[static_cast<std::size_t>(ones)])
            ++ones;
    }
    if (ones > displayedOnes) {
        displayedOnes = ones;
        Log(Level::Information,
            "Got " + NumberText(ones) + " ones in " + NumberText(generations) + " generations.");
    }
}

void RotateArrayTest::Describe(Type<RotateArrayTest>& type) {
    type.field("testString", &RotateArrayTest::testString);
}

void RotateArrayTest::OnCreated() {
    for (int by = 1; by < static_cast<int>(testString.size()); ++by) {
        std::string turned = testString;
        MyExtensions::Rotate(turned, by);
        Log(Level::Information, NumberText(by) + ": " + turned);
    }
}

void PlayerPrefsTest::OnCreated() {
    constexpr const char* Key = "TestingFloatAsString";
    PlayerFile::SetFloat(Key, 1.2345f);
    Log(Level::Information, "Retrieved float: " + NumberText(PlayerFile::GetFloat(Key)));
    PlayerFile::Save();
    Log(Level::Information, "Retrieved float after saving: " + NumberText(PlayerFile::GetFloat(Key)));
}

// ---- routines that fail ----

void TestRiskyCoroutines::OnStarted() {
    StartRoutine(Normal());
}

void TestRiskyCoroutines::OnFrame() {
    if (log == logcache)
        return;
    logcache = log;
    Log(Level::Information, log);
}

void TestRiskyCoroutines::Note(const char* line) {
    log += std::to_string(Owner().InWorld().clock.Frame()) + " : " + line + "\n";
}

Routine TestRiskyCoroutines::Normal() {
    co_await NextFrame();
    Note("1: N1");
    co_await FailsafeCoroutine::Start(*this, Normal2(), {}, true);
    Note("13: N1.1");
}

Routine TestRiskyCoroutines::Normal2() {
    co_await NextFrame();
    Note("2: N2");
    co_await Seconds(1);
    Note("3: N2.1");
    co_await FailsafeCoroutine::Start(*this, ErrorProne(), {}, true);
    Note("11: N2.2");
    co_await Seconds(1);
    Note("12: N2.3");
}

Routine TestRiskyCoroutines::ErrorProne() {
    Note("4: E1");
    co_await Seconds(1);
    Note("5: E1.2");
    co_await ErrorProne2();
    Note("9: E1.3");
    co_await Seconds(1);
    Note("10: E1.4");
}

Routine TestRiskyCoroutines::ErrorProne2() {
    Note("6: E2");
    co_await Seconds(1);
    Note("7: E2.1");
    const Ref<Object> nobody;
    Note(nobody->Switched() ? "8: Hello" : "8: Hello?"); // reading through an empty reference fails
}

// ---- pictures ----

void GetScreenPos::Describe(Type<GetScreenPos>& type) {
    type.field("cam", &GetScreenPos::cam).field("screenPixel", &GetScreenPos::screenPixel);
}

void GetScreenPos::OnFrame() {
    const Vec3 place = cam->ToScreen(WorldPose(Owner()).position);
    const glm::ivec4 area = cam->Area();
    screenPixel = {place.x / static_cast<float>(area.z), place.y / static_cast<float>(area.w)};
}

void SpinWithController::OnFrame() {
    const float way = PlayerInputWrapper::GetPlayer(0).GetAxis("Steer");
    Owner().turn.y += way * 180 * static_cast<float>(Owner().InWorld().clock.Delta());
}

void FadeInFadeOut::Describe(Type<FadeInFadeOut>& type) {
    type.field("fadeOutTexture", &FadeInFadeOut::fadeOutTexture)
        .field("fadeSpeed", &FadeInFadeOut::fadeSpeed);
    type.operation("FadeIn", &FadeInFadeOut::FadeIn).operation("FadeOut", &FadeInFadeOut::FadeOut);
}

void FadeInFadeOut::OnStarted() {
    alpha = 1;
    fadeDir = -1;
}

void FadeInFadeOut::OnFrame() {
    const float way =
        fadeSpeed * static_cast<float>(fadeDir) * static_cast<float>(Owner().InWorld().clock.Delta());
    alpha = std::clamp(alpha + way, 0.0f, 1.0f);
    fadeOutTexture->tint.alpha = alpha;
}
