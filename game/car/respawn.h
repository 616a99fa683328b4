// Puts cars back on the track.
#pragma once
#include "engine/physics/contact.h"
#include "game/car/parts/part.h"
#include <array>

class FollowCam;
class Image;
class RacingContext;

// On every car: notices when it lies on its side, faces the wrong way, was left far behind, or gets by nobody.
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
    bool Stuck();  // a rival
    bool HoldsOthers() const;
    float stuckAt = 0, stuckFor = 0, holdsFor = 0; // grains, seconds, seconds
};

// On a volume across the track: whose car has passed it is put back here, when he asks for it.
class RespawnPoint : public Component, public Touched {
public:
    bool isDefault = false; // for everybody who has not passed any yet
    float along = 0;        // grains of the race up to here; that of the last car which passed
    static inline std::array<Ref<RespawnPoint>, 4> respawnPoint; // by local player; none: where he had got to
    void OnStarted() override;
    void OnTriggerEnter(Collider& own, Collider& other) override;
    static void Describe(Type<RespawnPoint>& type);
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
