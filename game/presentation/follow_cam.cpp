#include "game/presentation/follow_cam.h"
#include "engine/physics/physics.h"
#include "engine/scene/search.h"
#include "engine/stage/camera.h"
#include "game/car/environment.h"
#include "game/car/layers.h"
#include "game/car/vehicle.h"
#include "game/core/flow/ready.h"
#include "game/core/tools/blends.h"
#include "game/presentation/flag_shot.h"
#include "game/presentation/sound/listener.h"
#include "game/presentation/speed_feel.h"
#include "game/race/racing_context.h"
#include "game/tweaks/career.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/race.h"
#include "game/tweaks/settings.h"
#include <cmath>

namespace {
const Action lookX = "RightStickX", lookY = "RightStickY", forwards = "CameraForward",
             backwards = "CameraBack", tiltDirect = "TiltDirect";
constexpr Vec3 OnGround{1, 0, 1};
constexpr std::size_t Cockpit = 4; // the view from there

// Where the driver looks out of each body shell.
float CockpitDepth(int shell) {
    constexpr float Depths[] = {1.3f, 1.3f, 1.3f, 0.97f, 0.97f, 0.97f, 0.8f,  0.8f,
                                0.7f, 0.7f, 0.8f, 0.8f,  0.97f, 0.97f, 0.97f, 0.97f};
    return shell >= 0 && shell < static_cast<int>(std::size(Depths)) ? Depths[shell] : 0;
}
} // namespace

void FollowCam::Describe(Type<FollowCam>& type) {
    type.field("racingContext", &FollowCam::racingContext).field("configs", &FollowCam::configs);
    type.field("overrideConfigs", &FollowCam::overrideConfigs);
    type.field("updateFixed", &FollowCam::updateFixed).link("listener", &FollowCam::listener, Link::Here);
}

void FollowCam::OnCreated() {
    inst = this;
    trailCameraPosition = WorldPose(Owner()).position;
}

void FollowCam::OnStarted() {
    Switch(false);
    ReadySteady::WaitForIt("R_ActivateFollowCam", *this, [this] { Activate(); });
}

void FollowCam::OnDestroyed() {
    ReadySteady::Forget(*this);
}

void FollowCam::Activate() {
    int* const choices[] = {&TWK::ChosenCamera, &TWK::ChosenCameraMP2, &TWK::ChosenCameraMP3,
                            &TWK::ChosenCameraMP4};
    int* const predictions[] = {&TWK::PredictiveCamera, &TWK::PredictiveCameraMP2, &TWK::PredictiveCameraMP3,
                                &TWK::PredictiveCameraMP4};
    const int player = racingContext ? std::clamp(racingContext->playerIndex, 0, 3) : 0;
    chosenConfig = choices[player];
    predictiveCamera = predictions[player];
    const auto manager = RacingContextManager::inst;
    const int players = manager ? static_cast<int>(manager->activeRacingContexts.size()) : 1;
    for (const BespokeCamConfig& other : overrideConfigs)
        if (other.playerCount == players && other.replace >= 0 &&
            other.replace < static_cast<int>(configs.size()))
            configs[static_cast<std::size_t>(other.replace)] = other.config;
    if (configs.size() > Cockpit && racingContext)
        configs[Cockpit].referencePoint.z = CockpitDepth(racingContext->installedBodyShell);
    Switch(true);
    CameraSwapTidy(false);
    if (!Owner().Get<SpeedFeel>()) {
        Owner().Add<SpeedFeel>();
        Owner().Add<FlagShot>();
    }
}

void FollowCam::CameraSwapTidy(bool forceUpdate) {
    if (!chosenConfig)
        Activate(); // before the others: his car stands on the grid, and he waits for friends in the pits
    if (configs.empty() || !racingContext || !racingContext->vehicle)
        return;
    *chosenConfig = std::clamp(*chosenConfig, 0, static_cast<int>(configs.size()) - 1);
    currentConfig = *chosenConfig;
    lerpedFOV = configs[static_cast<std::size_t>(currentConfig)].fov;
    onCarListener = Below<Hullabalistener>(racingContext->vehicle->Owner());
    proxy = racingContext->vehicle->rigid->GetPose();
    trailCameraPosition = proxy.position - proxy.Forward() * 1000.0f; // the leash pulls it in
    trouble = 0;
    hasRaced = false;
    if (forceUpdate)
        Update();
}

void FollowCam::PutListenerOnCar(bool on) {
    if (!onCarListener || !listener)
        return;
    onCarListener->Switch(on);
    listener->Switch(!on);
}

// ---- shakes ----

void FollowCam::Shake::Kick(FollowCam& camera, float amount, float newStrength, float newDamping) {
    Random& dice = camera.Owner().InWorld().dice;
    const float size = amount * TWK::CameraShakeMod;
    const auto anywhere = [&] {
        const float angle = glm::radians(static_cast<float>(dice.Whole(0, 360)));
        return Vec3(-std::sin(angle), std::cos(angle), 0);
    };
    offset += anywhere() * size;
    velocity += anywhere() * (size / 2);
    strength = newStrength;
    damping = newDamping;
}

// In sixtieths of a second, whatever the pictures take.
void FollowCam::Shake::Pass(double seconds) {
    constexpr int Most = 30;
    owed += static_cast<float>(seconds * 60);
    for (int i = 0; owed >= 0.999f && i < Most; ++i, --owed) {
        const Vec3 moved = offset + velocity;
        offset = moved * damping;
        velocity -= moved * strength;
    }
}

// ---- in each frame ----

double FollowCam::Delta() const {
    return Owner().InWorld().clock.Delta();
}

// Of the way that is left, of which it goes `factor` in a sixtieth of a second.
float FollowCam::Share(float factor) const {
    return factor < 1 ? MyExtensions::FR_LerpScaled(factor, Delta()) : 1;
}

void FollowCam::OnStep() {
    if (updateFixed)
        Update();
    lastSpeed = speed;
    speed = racingContext && racingContext->Control() ? racingContext->Control()->speed : 0;
}

void FollowCam::OnLate() {
    camNameAlpha = std::max(camNameAlpha - 3 * static_cast<float>(Owner().InWorld().clock.RealDelta()), 0.0f);
    ChooseConfig();
    if (!updateFixed)
        Update();
}

void FollowCam::ChooseConfig() {
    if (!chosenConfig || configs.empty() || !racingContext || !racingContext->vehicle)
        return;
    const int count = static_cast<int>(configs.size());
    if (racingContext->player && Owner().InWorld().clock.Scale() > 0 &&
        !racingContext->vehicle->raceRecord->finishedRace && !racingContext->playingMinigame &&
        TWK::ManualGearsActive == 0) {
        if (racingContext->player->GetButtonDown(forwards))
            *chosenConfig = (*chosenConfig + 1) % count;
        if (racingContext->player->GetButtonDown(backwards))
            *chosenConfig = (*chosenConfig + count - 1) % count;
    }
    if (*chosenConfig != currentConfig) {
        CameraSwapTidy(false);
        camNameAlpha = 6;
    }
}

void FollowCam::BlendConfigs(const CarControl& control) {
    const CamConfig* from = &configs[static_cast<std::size_t>(currentConfig)];
    const CamConfig* to = from;
    float inside = 0;
    const auto environment = MRC::Environment::inst;
    if (from->occludedCam >= 0 && environment && environment->trackLength > 0) {
        const float lap = static_cast<float>(environment->trackLength),
                    place = std::fmod(control.vehicle->trackCounter->racePosition.y, lap);
        // A substitute may have its own; one that was there already, or none, ends the search.
        for (std::size_t tried = 0; tried < configs.size(); ++tried) {
            const auto section = std::ranges::find_if(environment->occludedSections, [&](Vec3 each) {
                return place > each.x && place < each.y && to->occlusionDist > each.z;
            });
            if (section == environment->occludedSections.end() || to->occludedCam < 0 ||
                to->occludedCam >= static_cast<int>(configs.size()))
                break;
            to = &configs[static_cast<std::size_t>(to->occludedCam)];
            inside = std::clamp(std::min(place - section->x, section->y - place) / 15, 0.0f, 1.0f);
        }
    }
    active = CamConfig::Lerp(*from, *to, inside * inside * (3 - 2 * inside));
}

void FollowCam::FollowSlope(const CarControl& control) {
    Vec3 normal(0);
    for (const Ref<Tyre>& tyre : control.vehicle->wheels)
        normal += tyre->groundNormal;
    const Vec3 forward = WorldPose(Owner()).Forward() * OnGround;
    if (glm::length(normal) < 0.001f || glm::length(forward) < 0.001f)
        return;
    const float slope = glm::dot(glm::normalize(normal), glm::normalize(forward));
    const Vec3 target = slope > 0 ? active.downslopeOffset * Clamp01(slope * active.downslopeGain)
                                  : active.upslopeOffset * Clamp01(-slope * active.upslopeGain);
    slopeOffset += (target - slopeOffset) * Share(0.1f);
}

Vec3 FollowCam::Anchor(Vec3 lookPoint, const CarControl& control, float predictive) {
    Vec3 anchor = active.trailLookAt ? lookPoint : proxy.position;
    if (active.fixedYaw) {
        anchor += active.referencePoint;
    } else {
        const Vec3 slope = proxy.rotation * slopeOffset;
        anchor += (proxy.rotation * (active.referencePoint * OnGround) + slope) * OnGround;
        anchor.y = proxy.position.y + active.referencePoint.y + slope.y;
    }
    return anchor + proxy.Right() * OnGround * (control.leadGuide * active.cornerSlosh * predictive);
}

// A car that slides sideways or has come to a stop where it should race. One that waits for its start or its
// crew is in none.
void FollowCam::WatchTrouble(const CarControl& control) {
    constexpr float Slow = 12, Still = 3, Rolls = 0.3f; // units a second: 30 km/h is slow
    const float Aside = std::cos(glm::radians(40.0f)), Outside = 2;
    const Vec3 way = control.vehicle->rigid->Velocity() * OnGround, nose = proxy.Forward() * OnGround;
    const float fast = glm::length(way), flat = glm::length(nose);
    const float along = fast > Still ? glm::dot(way, nose) / (fast * flat) : 1;
    const bool back = glm::dot(way, nose) < -Rolls * flat; // however slowly, it would roll under the eye
    hasRaced = control.pitStage == CarControl::PitStage::None && (hasRaced || fast > Slow || back);
    slides = std::abs(along) < Aside;
    const bool lost = hasRaced && active.trailDistance > Outside && (along < Aside || fast < Slow);
    trouble += ((lost ? 1.0f : 0.0f) - trouble) * Share(lost ? 0.25f : 0.04f);
}

// Then the eye stays away from the car, on this side of every barrier, and looks at it. Answers where to.
Vec3 FollowCam::KeepInSight() {
    constexpr float Least = 10.2f, Gap = 0.6f, Turns = 12; // 7 m; from a wall; directions that are tried
    const Vec3 car = proxy.position + Vec3(0, 0.8f, 0);
    Vec3 away = (trailCameraPosition - car) * OnGround;
    const float distance = glm::length(away);
    const Vec3 behind = -proxy.Forward() * OnGround;
    away = distance > 0.1f ? away / distance : behind;
    if (!slides) // it stands or rolls back: the eye returns to its place behind it
        away = glm::slerp(LookAlong(away), LookAlong(behind), Share(0.04f)) * Vec3(0, 0, 1);
    const float least = std::max(distance, Least * trouble), lift = trailCameraPosition.y - car.y;
    Physics& physics = Owner().InWorld().Use<Physics>();
    const auto room = [&](float turn) { // how far one can go that way
        const Vec3 way = Rotation({0, turn, 0}) * away * least + Vec3(0, lift, 0);
        const auto wall = physics.Ray(car, way, glm::length(way) + Gap, 1 << Layer::Walls);
        return wall ? std::max(wall->distance - Gap, 0.0f) / glm::length(way) : 1.0f;
    };
    float best = 0, widest = room(0);
    for (int i = 2; i <= static_cast<int>(Turns) && widest < 1; ++i) { // left and right in turn, ever wider
        const float turn = 360 / Turns * static_cast<float>(i / 2) * (i % 2 ? 1.0f : -1.0f);
        if (const float wide = room(turn); wide > widest + 0.05f) {
            widest = wide;
            best = turn;
        }
    }
    const glm::quat round = Rotation({0, best * Share(0.12f), 0});
    trailCameraPosition = car + round * away * least * std::min(room(best * Share(0.12f)), 1.0f);
    trailCameraPosition.y = car.y + lift;
    return car;
}

void FollowCam::LookAround(Vec3& eye, Vec3& lookPoint) {
    const PlayerInputWrapper::Player* player = racingContext->player;
    const float x = player ? -player->GetAxis(lookX) : 0, y = player ? -player->GetAxis(lookY) : 0;
    lookingAround = TWK::RaceState == "Racing" && Delta() > 0 && x * x + y * y > 0.5f;
    if (!lookingAround)
        return;
    const bool aside = std::abs(x) > std::abs(y);
    eye = proxy.position + proxy.Up() * 4.0f +
          (aside ? proxy.Right() * std::copysign(10.0f, x) : proxy.Forward() * std::copysign(10.0f, y));
    lookPoint = proxy.position + proxy.Up() * 3.0f;
    pitchDueToAcceleration = 0;
}

void FollowCam::Update() {
    const Ref<CarControl> driver = racingContext ? racingContext->Control() : Ref<CarControl>();
    if (!driver || currentConfig < 0 || configs.empty())
        return;
    const CarControl& control = *driver;
    view.Pass(Delta());
    position.Pass(Delta());
    if (spectate)
        return Spectate();
    lerpedMotor += (control.accelerationIntent - lerpedMotor) * Share(0.1f);
    BlendConfigs(control);
    if (onCarListener)
        onCarListener->Owner().at = active.listenerOffset;
    const Pose car = WorldPose(control.vehicle->rigid->Owner()); // as the picture shows it
    proxy = {car.position,
             glm::slerp(proxy.rotation, car.rotation, Share(Clamp01(active.targetOrientationTrack)))};

    const float predictive =
        TWK::RunningOnMobile >= 1 || !predictiveCamera ? 0 : static_cast<float>(*predictiveCamera);
    const float stretch = active.scaleLookAtWithSpeed ? control.speed / 100 : 1;
    Vec3 lookPoint = proxy.position + proxy.rotation * (active.lookAt * OnGround * stretch) * OnGround;
    lookPoint.y = proxy.position.y + active.lookAt.y;
    lookPoint += proxy.Right() * OnGround * (control.leadGuide * active.anticipateCorner * predictive);
    const Vec3 anchor = Anchor(lookPoint, control, predictive);
    FollowSlope(control);
    const Vec3 away = (trailCameraPosition - anchor) * OnGround;
    const float distance = glm::length(away),
                leash = active.trailDistance + active.throttleDistanceMod * lerpedMotor;
    if (distance > leash)
        trailCameraPosition = anchor + away * (leash / distance);
    trailCameraPosition.y = anchor.y;
    WatchTrouble(control);
    if (trouble > 0.01f)
        lookPoint = glm::mix(lookPoint, KeepInSight(), trouble);

    const float pitch =
        std::clamp((speed - lastSpeed) * active.accelerationPitch, active.accelerationPitchLimits.x,
                   std::max(active.accelerationPitchLimits.x, active.accelerationPitchLimits.y));
    pitchDueToAcceleration += (pitch - pitchDueToAcceleration) * Clamp01(6 * static_cast<float>(Delta()));

    Vec3 eye = trailCameraPosition;
    LookAround(eye, lookPoint);
    if (control.helmet)
        control.helmet->Switch(!active.hideDriver || lookingAround || racingContext->playingMinigame);
    Aim(eye, lookPoint, control);
}

void FollowCam::Aim(Vec3 eye, Vec3 lookPoint, const CarControl& control) {
    laggedSteer += (control.leftRight - laggedSteer) * Share(0.06f);
    const Slipstream* boost = control.vehicle->slipstream.Get();
    const bool boosting = boost && boost->boosting && !lookingAround;
    lerpedFOV += (active.fov + (boosting ? 15 : 0) - lerpedFOV) * Share(boosting ? 0.1f : 0.02f);
    if (const auto lens = Owner().Get<Camera>())
        lens->view = lerpedFOV;

    const float deviceTilt = racingContext->player ? racingContext->player->GetAxis(tiltDirect) : 0;
    const float compensation = TWK::TiltCompensation / 15 * static_cast<float>(1 - TWK::MouseControllerHide);
    tilt += (deviceTilt * compensation - tilt) * Share(0.1f);
    const float rollFactor = 30 * std::clamp(TWK::TiltSensitivity, 0.0f, 1.0f) - 60;

    Vec3 turn = Turn(LookAlong(lookPoint - eye));
    turn.x += pitchDueToAcceleration;
    if (!active.tiltLookAhead.keys.empty())
        turn.y += active.tiltLookAhead.At(tilt) * TWK::TiltLookAhead;
    const float upright = Clamp01(1.5f * proxy.Up().y); // the picture stays level while a car rolls over
    turn.z = Turn(proxy.rotation).z * upright * active.tiltWithCar * TWK::CameraLean +
             laggedSteer * active.tiltWithSteer * TWK::SteerLean + tilt * rollFactor;
    Turned({eye, Rotation(turn)});
}

void FollowCam::Turned(Pose pose) {
    pose.position = pose.ToWorld(position.offset * active.posJiggleScale);
    const Vec3 shaken = view.offset * active.jiggleScale;
    pose.rotation = pose.rotation * LookAlong({shaken.x, shaken.y, 1 + shaken.z});
    SetWorldPose(Owner(), pose);
    if (const auto lens = Owner().Get<Camera>())
        lens->subject = proxy.position;
}

void FollowCam::Store(Floats& buffer, std::size_t& offset) {
    for (const Vec3& value : {trailCameraPosition, Owner().turn, Owner().at})
        MyExtensions::Push(buffer, offset, value);
}

void FollowCam::Retrieve(const Floats& buffer, std::size_t& offset) {
    for (Vec3* value : {&trailCameraPosition, &Owner().turn, &Owner().at})
        *value = MyExtensions::PullVector3(buffer, offset);
}
