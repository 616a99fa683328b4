#include "game/flow/overlays.h"
#include "game/career/race_data.h"
#include "game/core/data/career.h"
#include "game/flow/garage.h"
#include "game/tweaks/twk.h"
#include "game/ui/screens/controls.h"

// ---- settings ----

F_Settings::F_Settings(FlowStep returnTo)
    : F_Screen(std::move(returnTo), "Screen_Settings", Header::Sleeps) {}

FlowStep F_Settings::Message(const Packet& pack) {
    if (pack.name == "GoToMenu_Dialog_Settings_Terms")
        return Step<F_Settings_Info>(Self(), "Dialog_Settings_Terms");
    if (pack.name == "GoToMenu_Screen_Credits")
        return Step<F_Settings_Info>(Self(), "Screen_Credits", "Credits");
    if (pack.name == "GoToMenu_Dialog_Settings_Privacy")
        return Step<F_Privacy>(Self());
    if (pack.name == "GoToMenu_Dialog_Enable_Notifications")
        return Step<F_Notifications>(Self());
    if (pack.name == "GoToMenu_Dialog_Settings_Controls")
        return Step<F_Controls>(Self());
    return F_Screen::Message(pack);
}

F_Settings_Info::F_Settings_Info(FlowStep returnTo, std::string_view screen, std::string prefix)
    : F_Screen(std::move(returnTo), screen, Header::Sleeps), triggerPrefix(std::move(prefix)) {
    if (!triggerPrefix.empty())
        ActionRelay::Invoke(triggerPrefix + "In");
}

FlowStep F_Settings_Info::Message(const Packet& pack) {
    if (pack.name == "MenuPop" && !triggerPrefix.empty())
        ActionRelay::Invoke(triggerPrefix + "Out");
    return F_Screen::Message(pack);
}

F_Privacy::F_Privacy(FlowStep returnTo)
    : F_Screen(std::move(returnTo), "Dialog_Settings_Privacy", Header::Sleeps) {}

F_Notifications::F_Notifications(FlowStep returnTo)
    : F_Screen(std::move(returnTo), "Dialog_Enable_Notifications", Header::Sleeps) {}

F_Controls::F_Controls(FlowStep returnTo)
    : F_Screen(std::move(returnTo), "Dialog_Settings_Controls", Header::Sleeps) {}

// ---- the player ----

F_PlayerDetails::F_PlayerDetails(FlowStep returnTo)
    : F_Screen(std::move(returnTo), "Screen_Player_Details", Header::Sleeps) {}

FlowStep F_PlayerDetails::Message(const Packet& pack) {
    if (pack.name == "MenuPop")
        CareerData::Save(""); // he may have another face now
    return pack.name == "GoToMenu_Screen_Achievements" ? Step<F_Achievements>(Self())
                                                       : F_Screen::Message(pack);
}

F_Achievements::F_Achievements(FlowStep returnTo)
    : F_Screen(std::move(returnTo), "Screen_Achievements", Header::Sleeps) {}

F_TrophyTotalsScreen::F_TrophyTotalsScreen(FlowStep returnTo)
    : F_Screen(std::move(returnTo), "Screen_Trophy_Totals") {
    TWK::TrophyTab = TWK::LeagueNumber;
}

// Trophies and garage stand side by side: both lead back to where the first of them was opened.
FlowStep F_TrophyTotalsScreen::Message(const Packet& pack) {
    if (pack.name == "GoToMenu_Screen_Trophy_Totals")
        return Self();
    if (pack.name != "GoToMenu_Screen_PreRace_Upgrades")
        return F_Screen::Message(pack);
    Close();
    return Step<F_UpgradeHub>(returnTo);
}

// ---- the season ----

namespace {
// The table shows what has moved since the last race as soon as it is there; from the menus that is nothing.
void ForgetMoves() {
    if (TWK::RaceData)
        for (const Ref<TeamData>& team : TWK::RaceData->teamsInRace)
            team->prevChampionshipPoints = team->championshipPoints;
}
} // namespace

F_ViewSeasonLeaderboard::F_ViewSeasonLeaderboard(FlowStep returnTo)
    : F_Screen((ForgetMoves(), std::move(returnTo)), "Screen_Season_Leaderboard") {}
