// What the player has set, each from 0 to 1.
#pragma once

struct Volumes {
    float master = 1, music = 1, interface = 1, race = 1;
    static Volumes Now();
};
