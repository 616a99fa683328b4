// Somebody of the team phones. The player listens until he hangs up.
#pragma once
#include "game/career/base_character.h"
#include "game/flow/screen_step.h"

class F_PhoneCall : public F_Screen {
public:
    FlowStep Pump() override;                                   // until a button has answered
    FlowStep Message(const Packet&) override { return Self(); } // the dialog's buttons write tweaks

protected:
    F_PhoneCall();
    void Ring(const Ref<BaseCharacter>& caller, const std::string& text); // in the language of the player
    virtual FlowStep HangUp() = 0;

private:
    bool ringing = false;
};

// A season was won, and a better league waits.
class F_CongratulatoryPhonecall : public F_PhoneCall {
public:
    F_CongratulatoryPhonecall();

protected:
    FlowStep HangUp() override;
};

// The league that was won is the last of this release.
class F_EarlyAccessCareerComplete : public F_PhoneCall {
public:
    F_EarlyAccessCareerComplete();

protected:
    FlowStep HangUp() override;
};

// Somebody asked for something and was refused.
class F_ShowRequestFallout : public F_PhoneCall {
public:
    F_ShowRequestFallout();

protected:
    FlowStep HangUp() override;
};

class F_InjuredStaffCall : public F_PhoneCall {
public:
    F_InjuredStaffCall();

protected:
    FlowStep HangUp() override;
};
