// Shows and hides its object, or allows a button, as a line of text says. rule.h tells what may stand in one.
//
//     <SetGelDotVis condition="MaxLeagueUnlocked<5"/>
#pragma once
#include "engine/canvas/control.h"
#include "game/ui/widgets/doodad.h"
#include "game/ui/widgets/rule.h"

class SetGelDotVis : public Doodad {
public:
    std::string condition;

    void Pump() override;
    void Initialise() override { rule = RuleLine(*this, condition); }
    virtual void SetState(bool state);
    static void Describe(Type<SetGelDotVis>& type);

protected:
    RuleLine rule; // read once: what the author changes later does not count
};

// When all of several lines hold.
class SetGelDotVis_MultiAnd : public Doodad {
public:
    List<std::string> conditions;

    bool PerformCheck(bool withoutLines);
    void Pump() override;
    void Initialise() override;
    static void Describe(Type<SetGelDotVis_MultiAnd>& type);

private:
    std::vector<RuleLine> evalLines;
};

// The object stays; its button can be used or not.
class SetButtonDotInteractible : public SetGelDotVis {
public:
    Ref<Control> button;
    void SetState(bool state) override;
    static void Describe(Type<SetButtonDotInteractible>& type);
};

// For hints that name keys or buttons of a pad. Decided once.
class SetGelDotVisByInputController : public Doodad {
public:
    enum class InputType { Controller, Keyboard };

    InputType showIfInput = InputType::Controller;
    bool forceHideIfMobile = false;
    std::string ErrorTooltip; // for authors

    void Initialise() override;
    static void RefreshHintTwk(); // looks what is plugged in
    static bool UsingKeyboard();
    static void Describe(Type<SetGelDotVisByInputController>& type);
};
std::vector<Word> Words(SetGelDotVisByInputController::InputType);
