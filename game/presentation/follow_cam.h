// The camera behind a player's car. What happens to the car is felt here: speed, bumps, slides, boost.
#pragma once
#include "engine/scene/pose.h"
#include "game/car/rewind/snapshot.h"
#include "game/presentation/cam_config.h"

class CarControl;
class Hullabalistener;
class RacingContext;
class Vehicle;

class FollowCam : public Component, public ISnapshot {
public:
    static inline Ref<FollowCam> inst;

    Ref<RacingContext> racingContext;
    List<CamConfig> configs;
    List<BespokeCamConfig> overrideConfigs;
    int* chosenConfig = nullptr;     // the player's choice, kept with his career
    int* predictiveCamera = nullptr; // 1: it leans into corners that are to come
    int currentConfig = -1;
    CamConfig active;
    Vec3 trailCameraPosition{0};
    float lerpedFOV = 55; // degrees; what the picture uses
    float lerpedMotor = 0, laggedSteer = 0, pitchDueToAcceleration = 0, tilt = 0;
    float camNameAlpha = 0;
    bool lookingAround = false, updateFixed = false;
    Ref<Hullabalistener> listener, onCarListener; // ears on the camera, and on the car

    // ---- as a spectator sees it: from beside the track, or on board for a while ----
    bool spectate = false;
    Ref<Vehicle> spectatorCamTarget; // none: the player's car
    Vec3 spectatorCamPos{0};
    Curve spectatorCamFoV; // by the distance to the car
    float spectatorCamForward = 0;
    int dashCam = 0, shoulderCam = 0; // places beside the track for which the view stays on board
    Vec3 dashCamOffset{0, 1.1f, -0.2f}, shoulderCamOffset{0.9f, 0.9f, -1.5f}; // on the car
    Vec3 dashCamForward{0, -0.05f, 1}, shoulderCamForward{-0.12f, -0.08f, 1};
    float dashCamFoV = 65, shoulderCamFoV = 60;
    float jigglestrength = 1.9f, jiggledamp = 0.8f, jigglescale = 0.0006f;

    void CameraSwapTidy(bool forceUpdate); // after the car was put somewhere else
    void PutListenerOnCar(bool on);        // else it is on the camera
    void Jiggle(float amount, float strength, float damping) { view.Kick(*this, amount, strength, damping); }
    void PosJiggle(float amount, float strength, float damping) {
        position.Kick(*this, amount, strength, damping);
    }

    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnStep() override;
    void OnLate() override; // after the cars have been moved
    void OnDestroyed() override;
    static void Describe(Type<FollowCam>& type);

private:
    struct Shake { // a damped spring
        Vec3 offset{0}, velocity{0};
        float strength = 1.9f, damping = 0.9f, owed = 0;
        void Kick(FollowCam& camera, float amount, float newStrength, float newDamping);
        void Pass(double seconds);
    };
    double Delta() const;
    float Share(float factor) const;
    void Activate();
    void ChooseConfig();
    void Update();
    void BlendConfigs(const CarControl& control);
    Vec3 Anchor(Vec3 lookPoint, const CarControl& control, float predictive);
    void FollowSlope(const CarControl& control);
    void WatchTrouble(const CarControl& control);
    Vec3 KeepInSight();
    void LookAround(Vec3& eye, Vec3& lookPoint); // as the player does
    void Aim(Vec3 eye, Vec3 lookPoint, const CarControl& control);
    void Spectate();
    void SitOnBoard(const Vehicle& car, Vec3 offset, Vec3 forward, float fieldOfView);
    void Turned(Pose pose); // with the shakes

    Pose proxy; // follows the car with a calmer turn
    Vec3 slopeOffset{0};
    float speed = 0, lastSpeed = 0;
    float trouble = 0;     // 1: the car has crashed or spins, and is all that counts
    bool slides = false;   // sideways
    bool hasRaced = false; // since it was put somewhere
    Shake view, position;
};
