// A new career: who drives, what he looks like, and whether he wants to learn it first.
#pragma once
#include "game/flow/screen_step.h"

class F_CreateCareer_EnterName : public F_Screen {
public:
    explicit F_CreateCareer_EnterName(int slot);
    FlowStep Message(const Packet& pack) override; // "DriverCreationContinue", "MenuPop"
    FlowStep Resume(const Packet&) override { return Self(); }

protected:
    FlowStep Leave() override;

private:
    void TakeNames() const;
    std::string nobodysFirst, nobodysLast; // the names of who types none
};

class F_CreateCareer_Customise : public Flow {
public:
    explicit F_CreateCareer_Customise(FlowStep returnTo);
    // "DriverCreationContinue", "SkipTutorialYes", "SkipTutorialNo", "MenuPop"
    FlowStep Message(const Packet& pack) override;

private:
    FlowStep StepBack();
    static FlowStep EnterNewCareer();
    FlowStep returnTo;
};
