// Drives the cars of all local players, each with the device that he holds, and serves them in the pits.
#pragma once
#include "engine/window/actor.h"
#include "game/tools/hands.h"
#include <array>

class RacingContext;

class Drivers {
public:
    void SendToPits(); // they turn into the lane as soon as they come by, once each
    enum class Where { Nowhere, Waiting, OnTrack, Home }; // for the lights; until the last has finished
    Where Drive(Actor& actor);                            // a frame
    void LetGo(Actor& actor);                             // of all keys, pedals and sticks

private:
    struct Seat {
        Hands hands{"script", true, 10, 0.9f};
        DeviceState held;
        int pad = -1;       // that he holds; -1: keys
        int stood = 0;      // frames in his box
        bool served = true; // in the pits
    };
    void Grasp(Actor& actor, std::size_t player, const DeviceState& wanted);
    void Decide(Seat& seat, const RacingContext& who, DeviceState& wanted) const;
    std::array<Seat, 4> seats;
};
