// All that a player may trade for speed.
#pragma once

struct Quality {
    float scale = 1;         // of the world's picture; the canvas over it stays sharp
    int samples = 4;         // smooth edges: 0, 2, 4
    int shadowTexels = 2048; // across; 0: only the shadows of what stands still
    bool softShadow = true;
    bool mirror = true; // wet roads show all that stands on them, not just cars
    float detail = 1;   // simpler meshes take over at this share of the usual distance
    float plants = 1;   // share of the plants, 0.3 to 1

    static Quality Low() { return {0.66f, 0, 1024, false, false, 0.5f, 0.5f}; }
    bool operator==(const Quality&) const = default;
};
