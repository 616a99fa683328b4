#include "game/flow/overlays.h"
#include "game/career/race_data.h"
#include "game/core/data/career.h"
#include "game/flow/enter.h"
#include "game/flow/garage.h"
#include "game/flow/side_menus.h"
#include "game/screens/schedule.h"
#include "game/tweaks/career.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/settings.h"
#include "game/tweaks/twk.h"
#include "game/ui/menu_stack.h"
#include "game/ui/screens/controls.h"

// ---- settings ----

F_Settings::F_Settings(FlowStep returnTo)
    : F_Screen(std::move(returnTo), "Screen_Settings", Header::Sleeps) {}

namespace {
// Pages of the settings that can be asked for by name.
constexpr std::pair<std::string_view, int> Pages[] = {{"GoToMenu_Dialog_Settings_Controls", 2},
                                                      {"GoToMenu_Dialog_Settings_Privacy", 4},
                                                      {"GoToMenu_Dialog_Settings_Terms", 4},
                                                      {"GoToMenu_Dialog_Enable_Notifications", 4}};
} // namespace

FlowStep F_Settings::Message(const Packet& pack) {
    if (pack.name == "GoToMenu_Screen_Credits")
        return Step<F_Settings_Info>(Self(), "Screen_Credits", "Credits");
    for (const auto& [name, page] : Pages)
        if (pack.name == name) {
            TWK::SettingsTab = page;
            return Self();
        }
    if (pack.name == "ChangedLocale") { // all screens are new ones: that of the step below goes first
        returnTo->Message(pack);
        screen = MenuStack::SHideAndPush("Screen_Settings");
    }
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

// ---- the player ----

F_PlayerDetails::F_PlayerDetails(FlowStep returnTo)
    : F_Screen(std::move(returnTo), "Screen_Player_Details", Header::Sleeps) {}

FlowStep F_PlayerDetails::Message(const Packet& pack) {
    if (pack.name == "MenuPop")
        CareerData::Save(""); // he may have another face now
    if (pack.name != "GoToMenu_Screen_Achievements")
        return F_Screen::Message(pack);
    TWK::PersonalBestTable = 0; // the career in numbers
    return Self();
}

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

FlowStep F_ViewSeasonLeaderboard::Message(const Packet& pack) {
    if (pack.name != "Practice" || !RaceScheduleVisualiser::ChoosePractice())
        return F_Screen::Message(pack);
    F_HotLapEndSegue::toSeason = true;
    return EnterFlow::EnterRace(Self());
}
