// Drives the cars of all local players, each with the device that he holds, and serves them in the pits.
#pragma once
#include "engine/window/actor.h"
#include "game/tools/hands.h"
#include <array>

class RacingContext;

class Drivers {
public:
    bool toPits = false; // they turn into the pit lane, once each

    enum class Where { Nowhere, OnTrack, Home };
    Where Drive(Actor& actor); // a frame; on the track is who has not finished

private:
    struct Seat {
        Hands hands{"script", true, 10, 0.9f};
        DeviceState held;
        int stood = 0; // frames in his box
        bool served = false;
    };
    void Decide(Seat& seat, const RacingContext& who, DeviceState& wanted) const;
    std::array<Seat, 4> seats;
};
