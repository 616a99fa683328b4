// For the scenes in which authors look at what they make: pictures of any size, a camera that flies, what
// lies under the pointer.
#pragma once
#include "engine/canvas/canvas.h"
#include "engine/stage/camera.h"

// Takes a picture of any size with its camera, on K or when it is asked. Screenshots/screen_2550x3300_... in
// the game's own folder.
class CaptureScreen : public Component {
public:
    Ref<Camera> camera; // on the same object when none is named
    int resWidth = 2550, resHeight = 3300;
    bool takeHiResShot = false; // waits while the console is open
    void TakeHiResShot() { takeHiResShot = true; }
    static std::string ScreenShotName(int width, int height); // the same within a second
    void OnLate() override;
    static void Describe(Type<CaptureScreen>& type);
};

// Flies its object while the left mouse button is held: the mouse looks, W A S D move, Q and E sink and rise,
// Shift is faster the longer it is held, Space keeps the height.
class FlyCamera2 : public Component {
public:
    float mainSpeed = 100, shiftAdd = 250, maxShift = 1000; // units a second
    float camSens = 0.25f;                                  // degrees a pixel
    void OnStarted() override;
    void OnFrame() override;
    static void Describe(Type<FlyCamera2>& type);

private:
    void Fly();
    Vec2 lastMouse{255};
    float totalRun = 1; // seconds that Shift has been held
};

// Notes what lies under the pointer, from the uppermost thing outwards, and tells it on a key.
class DebugGraphicRaycaster : public Component {
public:
    List<Ref<Object>> over;
    std::string snapshotKey = "G";
    bool continuous = true; // off: only while the key is held
    void OnFrame() override;
    static void Describe(Type<DebugGraphicRaycaster>& type);
};

class HideHud : public Component { // its canvas comes and goes with right Alt and H
public:
    Ref<Canvas> canvas; // on the same object when none is named
    void OnFrame() override;
    static void Describe(Type<HideHud>& type);
};
