#include "game/flow/staff.h"

F_StaffSelect::F_StaffSelect(FlowStep from) : F_Screen(std::move(from), "Screen_Staff_Select") {}

FlowStep F_StaffSelect::Message(const Packet& pack) {
    constexpr std::string_view GoTo = "GoToMenu_";
    const std::string_view where =
        pack.name.starts_with(GoTo) ? std::string_view(pack.name).substr(GoTo.size()) : "";
    for (const std::string_view post :
         {"Dialog_Engineer_Info", "Dialog_Commercial_Info", "Dialog_PitCrew_Info"})
        if (where == post)
            return Step<F_StaffRoleInfo>(Self(), post);
    return where == "Screen_Staff" ? Step<F_ViewStaff>(Self()) : F_Screen::Message(pack);
}

F_StaffRoleInfo::F_StaffRoleInfo(FlowStep from, std::string_view dialog)
    : F_Screen(std::move(from), dialog, Header::Works, Shown::OverTheLast) {}

F_ViewStaff::F_ViewStaff(FlowStep from) : F_Screen(std::move(from), "Screen_Staff") {}

F_ViewStaffContract::F_ViewStaffContract(FlowStep from)
    : F_Screen(std::move(from), "Dialog_Contract", Header::Sleeps, Shown::OverTheLast) {}
