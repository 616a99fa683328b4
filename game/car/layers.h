// Who can bump into whom, and which camera sees what: the layers that objects of a race are on.
#pragma once

namespace Layer {
enum {
    Default = 0,
    Track = 1, // all that wheels can stand on
    Water = 4, // puddles: only rays find them
    Walls = 5,
    Cars = 8,
    Wreckage = 9, // what has come off; never meets the cars
    Volumes = 10, // triggers
};
}
