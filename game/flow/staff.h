// The three who work for the player: who they are, what each post is for, and what they have signed.
#pragma once
#include "game/flow/screen_step.h"

class F_StaffSelect : public F_Screen {
public:
    explicit F_StaffSelect(FlowStep returnTo);
    FlowStep
    Message(const Packet& pack) override; // "GoToMenu_" with a dialog about a post, or "Screen_Staff"
};

class F_StaffRoleInfo : public F_Screen {
public:
    F_StaffRoleInfo(FlowStep returnTo, std::string_view dialog);
};

class F_ViewStaff : public F_Screen {
public:
    explicit F_ViewStaff(FlowStep returnTo);
};

class F_ViewStaffContract : public F_Screen {
public:
    explicit F_ViewStaffContract(FlowStep returnTo);
};
