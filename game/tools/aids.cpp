#include "game/tools/aids.h"
#include "engine/base/log.h"
#include "engine/canvas/hand.h"
#include "engine/input/input.h"
#include "engine/scene/pose.h"
#include "engine/stage/png.h"
#include "engine/stage/stage.h"
#include "engine/store/folder.h"
#include "game/input/button_events.h"
#include <ctime>
#include <filesystem>

// ---- pictures ----

std::string CaptureScreen::ScreenShotName(int width, int height) {
    const std::time_t now = std::time(nullptr);
    char moment[32] = "";
    if (const std::tm* local = std::localtime(&now))
        std::strftime(moment, sizeof moment, "%Y-%m-%d_%H-%M-%S", local);
    return "Screenshots/screen_" + std::to_string(width) + "x" + std::to_string(height) + "_" + moment +
           ".png";
}

void CaptureScreen::OnLate() {
    World& world = Owner().InWorld();
    takeHiResShot = takeHiResShot || world.Use<Input>().KeyWentDown(KeyNumber("K"));
    if (!takeHiResShot || consoleOnScreen)
        return;
    takeHiResShot = false;
    const Files& own = world.Use<Folder>();
    const auto file = own.Place(ScreenShotName(resWidth, resHeight));
    if (!file || own.Folder().empty())
        return Log(Level::Warning, "there is no folder for pictures");
    std::filesystem::create_directories(file->parent_path());
    const auto picture = Texture::ForCamera(resWidth, resHeight);
    const auto before = std::exchange(camera->picture, picture);
    camera->Draw();
    camera->picture = before;
    world.Use<Stage>().Read(*picture);
    SavePng(*picture, *file, true);
    Log(Level::Information, "Took screenshot to: " + file->string());
}

void CaptureScreen::Describe(Type<CaptureScreen>& type) {
    type.link("camera", &CaptureScreen::camera, Link::Here).field("resWidth", &CaptureScreen::resWidth);
    type.field("resHeight", &CaptureScreen::resHeight).field("takeHiResShot", &CaptureScreen::takeHiResShot);
    type.operation("TakeHiResShot", &CaptureScreen::TakeHiResShot);
}

// ---- a camera that flies ----

void FlyCamera2::OnStarted() {
    lastMouse = Owner().InWorld().Use<Input>().Devices().mouse;
}

void FlyCamera2::OnFrame() {
    const DeviceState& devices = Owner().InWorld().Use<Input>().Devices();
    if (devices.buttons[0] && !consoleOnScreen)
        Fly();
    lastMouse = devices.mouse;
}

void FlyCamera2::Fly() {
    const Input& input = Owner().InWorld().Use<Input>();
    const auto held = [&](const char* key) { return input.KeyHeld(KeyNumber(key)) ? 1.0f : 0.0f; };
    const auto passed = static_cast<float>(Owner().InWorld().clock.RealDelta());
    const Vec2 way = input.Devices().mouse - lastMouse;
    Owner().turn = {Owner().turn.x - way.y * camSens, Owner().turn.y + way.x * camSens, 0};
    Vec3 speed(held("D") - held("A"), held("E") - held("Q"), held("W") - held("S"));
    if (held("LeftShift") > 0) {
        totalRun += passed;
        speed = glm::clamp(speed * totalRun * shiftAdd, Vec3(-maxShift), Vec3(maxShift));
    } else {
        totalRun = std::clamp(totalRun * 0.5f, 1.0f, 1000.0f);
        speed *= mainSpeed;
    }
    const float height = Owner().at.y;
    Owner().at += Rotation(Owner().turn) * (speed * passed);
    if (held("Space") > 0)
        Owner().at.y = height;
}

void FlyCamera2::Describe(Type<FlyCamera2>& type) {
    type.field("mainSpeed", &FlyCamera2::mainSpeed).field("shiftAdd", &FlyCamera2::shiftAdd);
    type.field("maxShift", &FlyCamera2::maxShift).field("camSens", &FlyCamera2::camSens);
}

// ---- canvases ----

void DebugGraphicRaycaster::OnFrame() {
    World& world = Owner().InWorld();
    const Input& input = world.Use<Input>();
    const int key = KeyNumber(snapshotKey);
    if (!continuous && !input.KeyHeld(key))
        return;
    over.clear();
    Screen& screen = world.Use<Screen>();
    for (Ref<Object> next = screen.Under(screen.HandOf(0).At()); next && next->Get<Rect>();
         next = next->Parent())
        over.push_back(next);
    if (input.KeyWentDown(key) && !consoleOnScreen)
        Log(Level::Information, over.empty() ? "Nothing lies there" : "There lies " + over[0]->Path());
}

void DebugGraphicRaycaster::Describe(Type<DebugGraphicRaycaster>& type) {
    type.field("over", &DebugGraphicRaycaster::over)
        .field("snapshotKey", &DebugGraphicRaycaster::snapshotKey);
    type.field("continuous", &DebugGraphicRaycaster::continuous);
}

void HideHud::OnFrame() {
    const Input& input = Owner().InWorld().Use<Input>();
    if (input.KeyHeld(KeyNumber("RightAlt")) && input.KeyWentDown(KeyNumber("H")))
        canvas->Switch(!canvas->On());
}

void HideHud::Describe(Type<HideHud>& type) {
    type.link("canvas", &HideHud::canvas, Link::Here);
}
