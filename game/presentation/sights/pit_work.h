// What becomes of a car while its crew works on it: it stands on jacks, and its wheels go off and on.
#pragma once
#include "engine/scene/pose.h"

class Vehicle;

class PitWork {
public:
    bool busy = false, wheels = false, fuel = false; // what is being done just now
    float jacks = 0;                                 // 0 on the ground, 1 up

    void Begin(Object& tools);                // makes what belongs to it there
    void Follow(Vehicle* car, float seconds); // none: it has left

private:
    struct Part {
        Ref<Object> object;
        float rest;
    };
    void See(Vehicle& car);
    void Raise(float high);
    void TurnNuts(Vehicle& car, float seconds);
    void MoveWheels(Vehicle& car);

    Ref<Vehicle> known;
    std::vector<Part> raised;
    Ref<Object> sockets[4];
    float share = 0, length = 0, contents = 0,
          spin = 0; // of the change of wheels; seconds; of the tank; degrees
};
