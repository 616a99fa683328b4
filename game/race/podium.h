// After the race: the first three drive onto the podium, third place first.
#pragma once
#include "engine/routine/routine.h"
#include "engine/scene/pose.h"

class Vehicle;

class PodiumSequence : public Component {
public:
    Ref<Object> overlay; // names who stands there
    Ref<Object> stage;   // is put onto the road behind the cars
    float behind = 19;   // the winner's place; units
    float firstPlaceSpeed = 3, secondPlaceSpeed = 3, thirdPlaceSpeed = 3;

    void EndOfRace(); // the game's current step starts it
    void HideOverlay();
    static Ref<Vehicle> VehicleFinishedInPos(int place);
    static void StopAndHideAllCars();

    static void Describe(Type<PodiumSequence>& type);

private:
    struct Place;
    static const Place places[3];
    Routine Run();
    void PutStage() const;
    void ClearPlaces(std::size_t taken) const;
    Routine DriveIntoPlace(Ref<Vehicle> car, Pose from, Pose to, float speed);
    void Announce(const Place& place, Vehicle& car);
};

// A track has two of them; the second is for races against a rival.
class PodiumGroup : public Component {
public:
    static inline Ref<PodiumGroup> inst;
    Ref<PodiumSequence> podium, podium_rival;

    void OnCreated() override { inst = this; }
    static void Describe(Type<PodiumGroup>& type);
};
