// Watches the player's car in a race: whom he passes, for his sponsors.
#pragma once
#include "engine/scene/component.h"
#include <map>
#include <set>

class Vehicle;

class RaceWatch : public Component {
public:
    void OnFrame() override;
    static void Describe(Type<RaceWatch>&) {}

private:
    // Two cars that fight for a place. It begins when they come close and ends when they part.
    struct Duel {
        bool behind = false, boosted = false;
    };
    void Watch(const Vehicle& own, const Vehicle& rival);
    void Passed(const Vehicle& own, const Vehicle& rival, const Duel& duel);

    std::map<const Vehicle*, Duel> duels;
    std::set<const Vehicle*> passed, passedThisLap;
};
