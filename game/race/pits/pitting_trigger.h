// The pit lane: a box for each team, and the line behind which the computer drives a player to his.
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

class PittingTrigger : public Component, public Touched {
public:
    static inline Ref<PittingTrigger> inst;
    List<Ref<PitGarage>> garages;

    Ref<PitGarage> GetGarage(int index) const; // none is logged
    void PlayPittingMinigame(Vehicle& car);
    void StartFromPits(Vehicle& car);
    void StartFromPitsWithStrategy(Vehicle& car);

    void OnTriggerEnter(Collider& own, Collider& other) override;
    void OnCreated() override { inst = this; }
    static void Describe(Type<PittingTrigger>& type);
};
