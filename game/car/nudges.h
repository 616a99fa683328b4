// Small corrections of where a car counts as being, and of where it can be hit.
#pragma once
#include "engine/physics/contact.h"

// A volume on the track: who drives through it has come at least this far round the lap.
class NudgeTrackPosition : public Component, public Touched {
public:
    float nudgeTo = 0; // grains from the start line
    void OnTriggerEnter(Collider& own, Collider& other) override;
    static void Describe(Type<NudgeTrackPosition>& type);
};

// Uphill a car's box moves forward, downhill back: so its nose meets the slope before its floor does.
class FudgeWorldCollider : public Component {
public:
    Ref<BoxCollider> collider;
    float upness = 0; // as applied last, -1 to 1
    void OnStep() override;
    static void Describe(Type<FudgeWorldCollider>& type);
};
