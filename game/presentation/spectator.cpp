#include "game/presentation/spectator.h"
#include "engine/scene/search.h"
#include "game/car/vehicle.h"
#include "game/core/flow/ready.h"
#include "game/presentation/flag_shot.h"
#include "game/presentation/follow_cam.h"
#include "game/presentation/sound/listener.h"
#include "game/race/racing_context.h"
#include <cmath>

void Spectacle::Describe(Type<Spectacle>& type) {
    type.field("racingContext", &Spectacle::racingContext);
}

void SpectatorCam::Describe(Type<SpectatorCam>& type) {
    type.field("fov", &SpectatorCam::fov).field("forward", &SpectatorCam::forward);
    type.field("opens", &SpectatorCam::opens).field("priority", &SpectatorCam::priority);
}

void SpectatorCam::OnStarted() {
    if (!opens)
        return;
    ReadySteady::WaitForIt("R_CanDrive", *this, [this] {
        if (const auto manager = RacingContextManager::inst)
            for (const Ref<RacingContext>& context : manager->activeRacingContexts)
                if (context->raceCamera)
                    MakeCurrent(*context->raceCamera);
    });
}

void SpectatorCam::OnDestroyed() {
    ReadySteady::Forget(*this);
}

void SpectatorCam::OnTriggerEnter(Collider&, Collider& other) {
    const Ref<Spectacle> marked = InParents<Spectacle>(other.Owner());
    if (!marked || !marked->racingContext || !marked->racingContext->raceCamera)
        return;
    marked->racingContext->raceCamera->spectate = true;
    MakeCurrent(*marked->racingContext->raceCamera);
}

void SpectatorCam::MakeCurrent(FollowCam& camera) {
    Random& dice = Owner().InWorld().dice;
    camera.dashCam = std::max(camera.dashCam - 1, 0);
    camera.shoulderCam = std::max(camera.shoulderCam - 1, 0);
    if (camera.dashCam == 0 && camera.shoulderCam == 0 && dice.Between(0, 100) > priority)
        (dice.Whole(0, 2) ? camera.dashCam : camera.shoulderCam) = dice.Whole(2, 4);
    if (!Owner().Children().empty())
        camera.spectatorCamPos = WorldPose(*Owner().Children()[0]).position;
    camera.spectatorCamFoV = fov;
    camera.spectatorCamForward = forward;
}

// ---- the view ----

void FollowCam::Spectate() {
    Vehicle& own = *racingContext->vehicle;
    if (own.control->helmet)
        own.control->helmet->Switch(true);
    const Vehicle& car = spectatorCamTarget ? *spectatorCamTarget : own;
    if (spectatorCamTarget)
        onCarListener = Below<Hullabalistener>(spectatorCamTarget->Owner());
    const bool aboard = !FlagShot::UnderBanner(*racingContext); // from his own car he would not see it
    if (dashCam > 0 && aboard)
        return SitOnBoard(car, dashCamOffset, dashCamForward, dashCamFoV);
    if (shoulderCam > 0 && aboard)
        return SitOnBoard(car, shoulderCamOffset, shoulderCamForward, shoulderCamFoV);
    PutListenerOnCar(false);
    // The aim wanders a little, as a hand would.
    const float t = static_cast<float>(Owner().InWorld().clock.Time());
    const Vec3 place = WorldPose(car.rigid->Owner()).position,
               aim = place + Vec3(std::sin(0.5f * t), 0.5f + 0.4f * std::sin(0.9f * t), std::sin(0.6f * t));
    const glm::quat look = LookAlong(aim - spectatorCamPos);
    const Vec3 ahead = look * Vec3(0, 0, 1) * Vec3(1, 0, 1);
    const float length = glm::length(ahead);
    const Vec3 eye = spectatorCamPos + (length < 0.001f ? Vec3(0) : ahead * (spectatorCamForward / length));
    if (const auto lens = Owner().Get<Camera>(); lens && !spectatorCamFoV.keys.empty())
        // The car is as long in narrow pictures as in wide ones.
        lens->view = lerpedFOV =
            spectatorCamFoV.At(glm::distance(eye, place)) * std::max(1.0f, 16 / (9 * lens->Aspect()));
    Turned({eye, look});
}

void FollowCam::SitOnBoard(const Vehicle& car, Vec3 offset, Vec3 forward, float fieldOfView) {
    PutListenerOnCar(true);
    Random& dice = Owner().InWorld().dice;
    if (car.speed > static_cast<float>(dice.Whole(0, 20'000))) {
        view.offset.y += car.speed * jigglescale * dice.Between(0.5f, 1);
        view.damping = jiggledamp;
        view.strength = jigglestrength;
    }
    const Pose pose = WorldPose(car.rigid->Owner());
    if (const auto lens = Owner().Get<Camera>())
        lens->view = lerpedFOV = fieldOfView;
    Vec3 turn = Turn(LookAlong(pose.rotation * forward));
    turn.z = Turn(pose.rotation).z;
    Turned({pose.ToWorld(offset), Rotation(turn)});
}
