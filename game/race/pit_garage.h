// A team's place in the pit lane.
#pragma once
#include "engine/physics/contact.h"

class Vehicle;

class PitGarage : public Component {
public:
    bool busy = false; // somebody stands in it or is on the way
    int index = 0;
    int debugPitStage = 0;
    float debugPitTime = 0;
    bool reservedForPlayer = false;
    Ref<Collider> exitVolume; // in front of it: whoever is there now blocks the way out

    int CarsBlockingExit(const Vehicle& leaving) const;
    static void Describe(Type<PitGarage>& type);
};

// All garages of a track.
class PitTrigger : public Component {
public:
    static inline Ref<PitTrigger> inst;
    List<Ref<PitGarage>> garages;
    Ref<PitGarage> GarageOf(int index) const;

    void OnCreated() override { inst = this; }
    static void Describe(Type<PitTrigger>& type);
};
