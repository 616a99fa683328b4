// The camera behind a player's car. What happens to the car is felt here: speed, bumps, slides, boost.
#pragma once
#include "engine/scene/pose.h"
#include "game/car/rewind/snapshot.h"
#include "game/presentation/cam_config.h"

class CarControl;
class RacingContext;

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

    void CameraSwapTidy(bool forceUpdate); // after the car was put somewhere else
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
        float strength = 1.9f, damping = 0.9f;
        void Kick(FollowCam& camera, float amount, float newStrength, float newDamping);
        void Step();
    };
    void Activate();
    void ChooseConfig();
    void Update();
    void BlendConfigs(const CarControl& control);
    Vec3 Anchor(Vec3 lookPoint, const CarControl& control, float predictive);
    void FollowSlope(const CarControl& control);
    void Aim(Vec3 eye, Vec3 lookPoint, const CarControl& control);

    Pose proxy; // follows the car with a calmer turn
    Vec3 slopeOffset{0};
    float speed = 0, lastSpeed = 0;
    Shake view, position;
};
