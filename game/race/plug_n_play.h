// Looks whether a track scene has what a race needs, and switches on the kind of race that the event wants.
// The kinds are its children, named as events name them: "NormalRace", "Checkpoint" ...
#pragma once
#include "engine/scene/object.h"

class Waypoint;

class PlugNPlay : public Component {
public:
    static inline Ref<PlugNPlay> inst;

    bool autoStartRace = false; // without strategy, grid and presses, for who tries a track out
    Ref<Object> rivals;         // the markers of their places, "Rival1" to "Rival10"
    Ref<Waypoint> startFinish;
    std::string ForceOverrideRaceType; // for a scene that was opened without an event
    int friends = 2;                   // who race in a scene for them that was opened without a lobby
    int overrideTier = 0, overrideUpgradeLevel = 0, overridePlayerCar = 0;

    // "Soft_Wheels", "Hard_Wheels" or "Wet_Wheels" for the league that races; none: there are no others.
    Ref<Object> TyreSet(const std::string& name);
    void AutoRace();
    bool TrySetRaceType(const std::string& name);

    void OnCreated() override { inst = this; }
    void OnStarted() override;
    static void Describe(Type<PlugNPlay>& type);

private:
    Ref<Object> tyres; // the sets that were asked for, never active
};
