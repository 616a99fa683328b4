// After the race: the first three drive up behind the podium, third place first, get out and stand on it.
#pragma once
#include "engine/routine/routine.h"
#include "engine/scene/pose.h"
#include "engine/stage/camera.h"

class Vehicle;

class PodiumSequence : public Component {
public:
    Ref<Object> overlay; // names who stands there
    Ref<Object> stage;   // is put onto the road before the cars
    Ref<Object> honours; // the three on their steps, and what is done for them
    float ahead = 10;    // of the winner's car; units
    float rolling = 3;   // seconds until they have got out
    float firstPlaceSpeed = 3, secondPlaceSpeed = 3, thirdPlaceSpeed = 3;

    void EndOfRace(bool briefly = false); // the game's current step starts it; briefly: they have got out
    void HideOverlay();
    static Ref<Vehicle> VehicleFinishedInPos(int place);
    static void StopAndHideAllCars();

    static void Describe(Type<PodiumSequence>& type);

private:
    struct Place;
    static const Place places[3];
    Routine Run(bool briefly);
    void PutStage() const;
    void ClearPlaces(std::size_t taken) const;
    Routine DriveIntoPlace(Ref<Vehicle> car, Pose from, Pose to, float speed);
    void Announce(const Place& place, Vehicle& car);
    void Throw(const Vehicle& winner) const; // confetti in his colours
    void GetOut(const List<Ref<Vehicle>>& cars);
};

// Sees the cars come in over the heads of the crowd, then goes slowly round those who are honoured. All places
// are those of the stage, in units.
class PodiumEye : public Component {
public:
    Ref<Object> stage, honours;
    Ref<Object> numbers; // on the steps; from close by the drivers' names stand before them
    Vec3 wideAt{-3, 4.6f, 17}, wideAim{0, 1.8f, -6}, aim{0, 2.5f, 0};
    float away = 9.1f, high = 0.7f; // of the aim
    float arc = 15, slow = 7;       // degrees to each side; seconds for most of it
    void OnFrame() override;
    static void Describe(Type<PodiumEye>& type);

private:
    float passed = 0; // seconds, of what is seen now
    bool close = false;
};

// A track has two of them; the second is for races against a rival.
class PodiumGroup : public Component {
public:
    static inline Ref<PodiumGroup> inst;
    Ref<PodiumSequence> podium, podium_rival;

    void OnCreated() override { inst = this; }
    static void Describe(Type<PodiumGroup>& type);
};
