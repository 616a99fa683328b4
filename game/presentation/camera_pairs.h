// Cameras that belong together, and things that keep their place before one.
#pragma once
#include "engine/stage/camera.h"
#include "engine/stage/light.h"

// Keeps a second camera as the first one is: its lens, its part of the picture, and whether it works.
class SyncCamera : public Component {
public:
    static constexpr float Near = 600; // units that it sees while less is to be drawn
    Ref<Camera> from, to;
    void OnEnabled() override;
    void OnLate() override;
    void OnDisabled() override { listening = {}; }
    static void Describe(Type<SyncCamera>& type);

private:
    Listener listening;
};

// Stays in one line with its target, as the main camera sees them, and as far behind it as it began.
class PerspectiveTracker : public Component {
public:
    Ref<Object> target;
    float zDiff = 0,
          zDiffFromCam = 0; // units along the target's way: from it to this object; from the camera to it
    Vec3 originalLocalPos{0};
    void Activate(bool on) { Switch(on); }
    void OnStarted() override;
    void OnLate() override;
    void OnDisabled() override;
    static void Describe(Type<PerspectiveTracker>& type);
};

// ---- which cameras draw over each other, for who works on the picture ----

class CameraStackRecord : public Component {
public:
    Ref<Camera> backgroundCamera;
    List<Ref<Camera>> overlayCameras;
    static void Describe(Type<CameraStackRecord>& type);
};

class ProfileCameraStackRecord : public Component {
public:
    Ref<Camera> backgroundCamera, saveSlotCamera, driverCreationCamera, difficultyCamera, warningCamera,
        uiCamera, dialogCamera;
    static void Describe(Type<ProfileCameraStackRecord>& type);
};

struct LightIntensityOverride {
    Ref<Light> light;
    float intensity = 1;
    static void Describe(Type<LightIntensityOverride>& type);
};

class MenuCameraStackRecord : public Component {
public:
    Ref<Camera> backgroundCamera, modeSelectCamera, globeCamera, upgradeCamera, multiplayerCamera,
        multiplayerOptionsCamera, trophiesCamera, statsCamera, settingsCamera, newBodyCamera, promotionCamera,
        uiCamera, dialogCamera;
    List<LightIntensityOverride> lightIntensityOverrides;
    static void Describe(Type<MenuCameraStackRecord>& type);
};
