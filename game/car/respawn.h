// Puts cars back on the track.
#pragma once
#include "game/car/parts/part.h"

class FollowCam;
class Image;
class RacingContext;

// On every car: notices when it lies on its side, faces the wrong way, or was left far behind.
class ResetCarMonitor : public Component {
public:
    Ref<Vehicle> vehicle;
    float warningDelay = 0; // seconds until the player is warned

    void Enable();
    void Respawn(); // a little ahead of where it is

    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override;
    static void Describe(Type<ResetCarMonitor>& type);

private:
    void Warn(bool wrongWay);
    bool Warned(); // the time of grace is over
};

// On a player's race display: a long press puts him back where he had got to.
class RespawnUI : public Component {
public:
    static constexpr float HoldFor = 1; // seconds, as the controls have it
    Ref<RacingContext> racingContext;
    Ref<Image> held; // fills meanwhile
    void HoldToRespawn();
    void OnFrame() override;
    static void Describe(Type<RespawnUI>& type);

private:
    void ShowHeld();
    float heldFor = 0;
};
