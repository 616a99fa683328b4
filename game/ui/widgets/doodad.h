// Parts of a screen that follow the game although they are hidden.
//
// What hides itself gets no more frames and could never show itself again. So these do nothing of their own
// accord: a pump on an object that stays active asks all of them below it in every frame, in the order of the
// tree.
#pragma once
#include "engine/scene/object.h"
#include "game/ui/widgets/hard.h"

class Doodad : public Component {
public:
    bool debugStop = false; // has rules of several lines say so whenever they are asked
    bool latePump = false;  // asked after everybody's frame

    virtual void Pump() {}       // once a pass
    virtual void Initialise() {} // once, when it is collected
    static void Describe(Type<Doodad>& type);

private:
    friend class DoodadPump;
    bool held = false; // by its pump
};

class DoodadPump : public Component {
public:
    std::string prepContext; // what is prepared before each pass: "RC2" for rules about player 2

    void Prewarm(); // collects what is below; only the first call does anything
    static void Adopt(Object& made) { Collect(made); } // a copy that was made below a pump later on
    void ForceUpdate();                                // both passes at once

    void OnCreated() override;
    void OnFrame() override { Pass(doodads); }
    void OnLate() override { Pass(lateDoodads); }
    static void Describe(Type<DoodadPump>& type);

private:
    void Pass(List<Ref<Doodad>>& list);
    static void Collect(Object& top);

    List<Ref<Doodad>> doodads, lateDoodads;
    bool initialised = false;
    Hard::PrepContext contextPrep = nullptr;
};

// Brings every pump here and below to life before anything is shown.
class DoodadPrewarm : public Component {
public:
    void OnCreated() override;
    static void Describe(Type<DoodadPrewarm>&) {}
};

// Asks everybody anew as soon as it is known what the player holds. Beside a pump.
class ForcePumpWhenInputKnown : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<ForcePumpWhenInputKnown>&) {}

private:
    void ForcePump();
};
