#include "game/presentation/camera_pairs.h"
#include "engine/scene/pose.h"
#include "engine/scene/world.h"
#include "engine/stage/stage.h"
#include "game/tweaks/settings.h"

// ---- a second one ----

void SyncCamera::Describe(Type<SyncCamera>& type) {
    type.field("from", &SyncCamera::from).field("to", &SyncCamera::to);
}

void SyncCamera::OnEnabled() {
    if (to)
        listening = to->beforeCull.Hear([this](Camera& camera) {
            camera.view = from->view;
            camera.corner = from->corner;
            camera.extent = from->extent;
        });
}

void SyncCamera::OnLate() {
    if (!from || !to)
        return;
    to->Switch(from->On());
    to->farthest = TWK::AggressiveCull == 1 ? Near : from->farthest;
}

// ---- in line ----

void PerspectiveTracker::Describe(Type<PerspectiveTracker>& type) {
    type.order(20); // after the cameras
    type.field("target", &PerspectiveTracker::target).operation("Activate", &PerspectiveTracker::Activate);
}

void PerspectiveTracker::OnStarted() {
    originalLocalPos = Owner().at;
    if (target)
        zDiff =
            glm::dot(WorldPose(Owner()).position - WorldPose(*target).position, WorldPose(*target).Forward());
}

void PerspectiveTracker::OnLate() {
    const Ref<Camera> camera = Owner().InWorld().Use<Stage>().MainCamera();
    if (!camera || !target)
        return;
    const Pose aim = WorldPose(*target), own = WorldPose(Owner());
    const Vec3 eye = WorldPose(camera->Owner()).position;
    zDiffFromCam = glm::dot(aim.position - eye, aim.Forward());
    if (zDiffFromCam >= -1) {
        Owner().at = originalLocalPos;
        return;
    }
    const float share = (zDiffFromCam + zDiff) / zDiffFromCam;
    SetWorldPose(Owner(), {eye + (aim.position - eye) * share, own.rotation});
}

void PerspectiveTracker::OnDisabled() {
    Owner().at = originalLocalPos;
}

// ---- records ----

void CameraStackRecord::Describe(Type<CameraStackRecord>& type) {
    type.field("backgroundCamera", &CameraStackRecord::backgroundCamera);
    type.field("overlayCameras", &CameraStackRecord::overlayCameras);
}

void ProfileCameraStackRecord::Describe(Type<ProfileCameraStackRecord>& type) {
    using Self = ProfileCameraStackRecord;
    type.field("backgroundCamera", &Self::backgroundCamera).field("saveSlotCamera", &Self::saveSlotCamera);
    type.field("driverCreationCamera", &Self::driverCreationCamera);
    type.field("difficultyCamera", &Self::difficultyCamera).field("warningCamera", &Self::warningCamera);
    type.field("uiCamera", &Self::uiCamera).field("dialogCamera", &Self::dialogCamera);
}

void LightIntensityOverride::Describe(Type<LightIntensityOverride>& type) {
    type.field("light", &LightIntensityOverride::light)
        .field("intensity", &LightIntensityOverride::intensity);
}

void MenuCameraStackRecord::Describe(Type<MenuCameraStackRecord>& type) {
    using Self = MenuCameraStackRecord;
    type.field("backgroundCamera", &Self::backgroundCamera)
        .field("modeSelectCamera", &Self::modeSelectCamera);
    type.field("globeCamera", &Self::globeCamera).field("upgradeCamera", &Self::upgradeCamera);
    type.field("multiplayerCamera", &Self::multiplayerCamera);
    type.field("multiplayerOptionsCamera", &Self::multiplayerOptionsCamera);
    type.field("trophiesCamera", &Self::trophiesCamera).field("statsCamera", &Self::statsCamera);
    type.field("settingsCamera", &Self::settingsCamera).field("newBodyCamera", &Self::newBodyCamera);
    type.field("promotionCamera", &Self::promotionCamera).field("uiCamera", &Self::uiCamera);
    type.field("dialogCamera", &Self::dialogCamera);
    type.field("lightIntensityOverrides", &Self::lightIntensityOverrides);
}
