#include "game/tools/benches.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "engine/canvas/control.h"
#include "engine/input/input.h"
#include "engine/scene/pose.h"
#include "engine/scene/scenes.h"
#include "engine/stage/camera.h"
#include "engine/stage/shape.h"
#include "engine/stage/texture.h"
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

// ---- single questions ----

void TestClamp::OnStarted() {
    constexpr float Lowest = std::numeric_limits<float>::lowest(),
                    Below = -std::numeric_limits<float>::infinity();
    for (const float value : {Lowest, Below, std::max(-100.0f, Below)})
        Log(Level::Information, NumberText(value));
    Log(Level::Information, Lowest < Below ? "true" : "false");
}

void TestProperty::OnStarted() {
    value = 2;
    Log(Level::Information, "Value = " + NumberText(Value()));
}

void PolyTest::Blah() {
    bases.clear();
    bases.push_back(std::make_unique<DerivedA>());
    bases.push_back(std::make_unique<DerivedB>());
    for (const auto& base : bases)
        Log(Level::Information, dynamic_cast<const DerivedA*>(base.get()) ? "a text" : "a number");
}

// ---- pictures in pictures ----

void GrabReflectionTex::Describe(Type<GrabReflectionTex>& type) {
    type.field("shown", &GrabReflectionTex::shown);
}

void GrabReflectionTex::OnEnabled() {
    if (eye)
        return;
    Object& above = Owner().AddChild(Name("Sky"));
    above.turn = {-60, 0, 0};
    eye = above.Add<Camera>();
    eye->layers = 0;
    eye->view = 120;
    eye->picture = reflectionTex = Texture::ForCamera(256, 256);
}

void GrabReflectionTex::OnFrame() {
    if (shown)
        shown->texture = reflectionTex;
}

void BlahBlah::Describe(Type<BlahBlah>& type) {
    type.field("screenCamera", &BlahBlah::screenCamera).field("screenCaster", &BlahBlah::screenCaster);
    type.field("eye", &BlahBlah::eye);
}

namespace {
// Both sides can be seen, and both the right way round from the front.
std::shared_ptr<Mesh> MakePlate() {
    auto mesh = std::make_shared<Mesh>();
    for (const Vec2& corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
        MeshPoint point;
        point.at = Vec3(corner - 0.5f, 0);
        point.texture = corner;
        mesh->points.push_back(point);
    }
    mesh->corners = {0, 1, 2, 0, 2, 3, 0, 2, 1, 0, 3, 2};
    mesh->Measure();
    return mesh;
}
} // namespace

void BlahBlah::OnEnabled() {
    static const Name Main("_MainTex");
    constexpr int Wide = 640, High = 360;
    if (!screenCamera->picture)
        screenCamera->picture = Texture::ForCamera(Wide, High);
    const Ref<Shape> plate = Owner().Get<Shape>();
    plate->SetMesh(MakePlate());
    plate->Own().Set(Main, screenCamera->picture);
}

// The plate is as large as its object, in the plane of its x and y.
Vec2 BlahBlah::Hit(Vec2 pixel) const {
    const Camera::Line line = eye->Through(pixel);
    const glm::mat4 inside = glm::inverse(Owner().Matrix());
    const Vec3 from(inside * glm::vec4(line.from, 1)), way(inside * glm::vec4(line.direction, 0));
    if (way.z == 0)
        return Vec2(-1);
    const Vec2 at = Vec2(from - way * (from.z / way.z)) + 0.5f;
    const Texture& picture = *screenCamera->picture;
    return at.x < 0 || at.y < 0 || at.x > 1 || at.y > 1 ? Vec2(-1)
                                                        : at * Vec2(picture.Width(), picture.Height());
}

void BlahBlah::OnFrame() {
    const DeviceState& devices = Owner().InWorld().Use<Input>().Devices();
    hit = Hit(devices.mouse);
    const bool pressed = !std::exchange(held, devices.buttons[0]) && held;
    if (!pressed || hit.x < 0)
        return;
    const List<Ref<Control>> controls = screenCaster->Owner().GetAll<Control>();
    for (std::size_t i = controls.size(); i-- > 0;) { // the uppermost first
        const Ref<Rect> rect = controls[i]->Owner().Get<Rect>();
        const Vec2 at = rect ? rect->ToLocal(hit) : Vec2(-1);
        if (at.x >= 0 && at.y >= 0 && at.x < rect->Size().x && at.y < rect->Size().y)
            return controls[i]->Click();
    }
}

void SwitchScene::OnFrame() {
    World& world = Owner().InWorld();
    if (world.Use<Input>().KeyWentDown(KeyNumber("Space")))
        world.Use<Scenes>().Load(scene);
}
