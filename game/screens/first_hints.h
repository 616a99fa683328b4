// What a new player is told once in the career's menus, and which of those notes are on the screen.
#pragma once
#include "game/input/forced.h"

// Sits on every such note.
class FtueHintVisible : public Component {
public:
    static bool Currently(); // any of them
    static void Clear() { visibleHints.clear(); }
    void OnEnabled() override { visibleHints.emplace_back(this); }
    void OnDisabled() override;
    void Read(); // and never again, also when the game ends just then
    static void Describe(Type<FtueHintVisible>& type) { type.operation("Read", &FtueHintVisible::Read); }

private:
    static inline List<Ref<FtueHintVisible>> visibleHints;
};

// At most one note a visit, the most important first; and one when the player is back where races are left.
class RaceEventFtueController : public Component {
public:
    Ref<Object> FirstTimeTrialHint, FirstCheckpointHint, FirstGPHint, FirstTimeTierUnlockedHint,
        BackToLocationHint, NewLocationUnlockedHint, FirstTimeStaffMiserableHint, FirstTimeEngineerQuitHint,
        FirstTimeCommercialQuitHint, FirstTimePitcrewQuitHint, FirstTimeWinningByMilesHint;
    void OnEnabled() override;
    void OnFrame() override;
    static void Describe(Type<RaceEventFtueController>& type);

private:
    Routine Choose();
    Ref<Object> Due() const;
    bool watches = true; // for the way back
};

// The career's first choice: what the player points at explains itself.
class ScreenModeSelect : public Component {
public:
    static inline Ref<ScreenModeSelect> Inst;
    Ref<HoverTrigger> multiplayerHT, careerHT;
    List<Ref<HoverTrigger>> otherHT; // show lines of their own
    Ref<Object> hintDef, hintMultiplayer, hintCareer;
    void OnCreated() override { Inst = this; }
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    static void Describe(Type<ScreenModeSelect>& type);
};
