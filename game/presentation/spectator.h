// A race as a spectator sees it: places beside the track that take over the view when a marked car comes by.
#pragma once
#include "engine/physics/contact.h"

class FollowCam;
class RacingContext;

// On a volume beside the track. Its first child stands where the camera stands.
class SpectatorCam : public Component, public Touched {
public:
    Curve fov; // by the distance to the car
    float forward = 0;
    bool opens = false;  // the race begins with it
    float priority = 80; // of 100: how seldom the view goes on board instead

    void MakeCurrent(FollowCam& camera);
    void OnStarted() override;
    void OnTriggerEnter(Collider& own, Collider& other) override;
    void OnDestroyed() override;
    static void Describe(Type<SpectatorCam>& type);
};

// Marks the car that these places wait for.
class Spectacle : public Component {
public:
    Ref<RacingContext> racingContext; // whose camera follows it
    static void Describe(Type<Spectacle>& type);
};
