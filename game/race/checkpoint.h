// A gate across the road. Who drives through it in a race against the clock wins time.
#pragma once
#include "engine/physics/body.h"
#include "engine/physics/contact.h"
#include "engine/routine/routine.h"

class Particles;

class Checkpoint : public Component, public Touched {
public:
    List<int> times; // seconds that it brings, by lap
    bool isLast = false;
    int trackPos = 0; // along the lap, grains

    Ref<Particles> particles;        // fly when it is passed
    std::array<Ref<Body>, 2> boards; // beside the road: cars knock them about
    std::array<Pose, 2> boardPlaces; // where they stand

    void HideSafe();   // it was passed, and is no longer shown
    void HideRewind(); // the same, whatever it was doing
    void OnTriggerEnter(Collider& own, Collider& other) override;
    static void Describe(Type<Checkpoint>& type);

private:
    void ReplaceBoards();
    Routine TransitionCheckpoint();
    RoutineRef co;
};

// Gates all round the lap, "Checkpoint0" first. Each brings what a good driver needs to the next one, times the
// slack of the lap.
Object& LayCheckpoints(Object& parent, int count, int laps, const List<float>& slack);
