// What a player tells the others about his car, 25 times a second: 48 bytes.
#pragma once
#include "game/car/driver/led.h"
#include <string>
#include <string_view>

struct CarRecord : DriveMoment {
    int tick = 0;         // 0 and 1 in turns
    bool pitting = false; // he stands in the pits, where nobody can hit him; counts with tick 1

    std::string Write() const;
    static CarRecord Read(std::string_view bytes); // throws a Fault for what is no record

    // Numbers within limits as whole ones, and back.
    static int Pack(float value, float least, float most, int steps);
    static float Unpack(int packed, float least, float most, int steps);
};
