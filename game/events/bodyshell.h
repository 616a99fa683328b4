// The shapes that the player's car can have. Each league has three.
#pragma once
#include "engine/scene/object.h"
#include <algorithm>

struct Bodyshell {
    List<int> leagues;  // in which it may be used
    bool owned = false; // it came with the league or with better wings, or was bought
    bool given = false; // a new career has it
    int uses = 0;       // races with it
    std::string shape;  // of those that art has for the league's cars; empty: the one that all teams drive
    List<std::string> rigs; // the patterns that it comes in

    bool Available(int league) const {
        return owned && std::find(leagues.begin(), leagues.end(), league) != leagues.end();
    }
    static void Describe(Type<Bodyshell>& type);
};

// What the garage asks for a shell that the car's wings have not brought yet.
struct CosmeticShell {
    int cost = 0;       // Bux
    bool owned = false; // paid for
    static void Describe(Type<CosmeticShell>& type);
};

// How far the two wings can be set, in percent of what they are by themselves.
struct BodyshellSettings {
    Vec2 topSpeedRange{0}, handlingRange{0}; // of the bars on the screen
    Vec2 frontWingLiftRange{100, 100}, frontWingDragRange{100, 100}, rearWingLiftRange{100, 100},
        rearWingDragRange{100, 100};
    static void Describe(Type<BodyshellSettings>& type);
};
