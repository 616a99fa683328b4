// The first race of a player: before he has a career, or as its beginning.
#pragma once
#include "game/flow/race.h"

class F_TutorialSegue : public F_BeginRaceSegue {
public:
    static constexpr const char* Track = "Tutorial_Circuit";
    FlowStep MoveOn() override;
};

class F_Tutorial : public Flow {
public:
    F_Tutorial();
    FlowStep Message(const Packet& pack) override; // "QuitRace", "RestartRace"

    static void Begin();        // the lesson, in the scene that is there
    static void LeaveLessons(); // what they have taken is given back
};

class F_TutorialAfterSaveSlotSegue : public F_BeginRaceSegue {
public:
    FlowStep MoveOn() override;
};

class F_TutorialAfterSaveSlot : public Flow {
public:
    F_TutorialAfterSaveSlot() { F_Tutorial::Begin(); }
    FlowStep Message(const Packet& pack) override; // the same
};
