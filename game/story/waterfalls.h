// The runs of stories at their fixed points of a career: between two races, when a race was chosen, and on
// the pit wall. Each loads what its droplets remember, lets the root check itself, saves, and tells the
// game's current step that it is done. A droplet that fails ends its run; whoever started the run then goes
// on alone.
#pragma once
#include "game/story/droplet.h"

class WorldEvent;

class PreRaceWaterfall : public Component { // on the object tagged the same
public:
    Ref<Droplet> waterfall;

    Routine CheckWaterfall(); // ends with "WaterfallDone"
    static void ResetEverythingPriorToRace();
    static void Describe(Type<PreRaceWaterfall>& type);

private:
    Ref<WorldEvent> told; // its calls are over: who turns back and comes again goes on with what was agreed
};

class RaceEventsWaterfall : public Component { // on the object tagged the same
public:
    Ref<Droplet> waterfall;

    Routine CheckWaterfall(); // ends with "WaterfallDone"
    static void Describe(Type<RaceEventsWaterfall>& type);
};

// The root of the news before a race: its first pass stream. Ends with "PitWallNewsDone".
class PitWallNewsDroplet : public Droplet {
public:
    Routine Check() override;
    void CleanUp(); // also for who started it, when it has failed
    static void Describe(Type<PitWallNewsDroplet>& type) { type.base<Droplet>(); }
};
