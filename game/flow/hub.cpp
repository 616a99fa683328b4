#include "game/flow/hub.h"
#include "engine/base/log.h"
#include "engine/scene/scenes.h"
#include "game/career/race_data.h"
#include "game/career/tier_context.h"
#include "game/core/data/career.h"
#include "game/core/flow/pump.h"
#include "game/events/multiplayer_event.h"
#include "game/flow/calls.h"
#include "game/flow/enter.h"
#include "game/flow/garage.h"
#include "game/flow/gift_shop.h"
#include "game/flow/pre_race.h"
#include "game/flow/promotion.h"
#include "game/flow/race_events.h"
#include "game/flow/season.h"
#include "game/flow/side_menus.h"
#include "game/flow/slots.h"
#include "game/flow/title.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/tweaks/career.h"
#include "game/tweaks/driver.h"
#include "game/tweaks/race.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/settings.h"
#include "game/tweaks/story.h"
#include "game/tweaks/twk.h"
#include "game/ui/menu_stack.h"
#include "game/ui/screens/controls.h"

namespace {
constexpr const char* Screen = "Screen_Mode_Select";

// Who comes back from a race or a cup has left it.
void ForgetEvents() {
    CONT::WorldEvent = nullptr;
    CONT::Championship = nullptr; // friends find theirs again where it is saved
}
} // namespace

F_GameModeInCareer::F_GameModeInCareer() {
    Log(Level::Information, "The hub of " + CareerData::id);
    MenuStack::ResetStack(Screen);
    UISettings::uiWantsMouse = true;
    TWK::BGFlag = "ON";
    TWK::ShowCareerElements = 0;
    TWK::GarageActive = 0;
    FlowPump::inst->Owner().InWorld().clock.SetScale(1);
    ForgetEvents();
}

FlowStep F_GameModeInCareer::Resume(const Packet&) {
    ForgetEvents();
    return Self();
}

// A season that was won comes first, then whoever still has a bone to pick with the player.
FlowStep F_GameModeInCareer::ToTheRaces() {
    TWK::InMultiplayerMode = 0;
    if (SeasonIsWon()) {
        if (TWK::LeagueNumber > 1)
            return Step<F_ShowPromotion>();
        if (TWK::ShownVictoryCredits == 0) // the game was closed before they came
            return Step<F_ShowVictoryCredits>();
        BeginSeasonAnew();
        TWK::SeasonOutcome.clear();
    }
    if (!TWK::RequestFalloutPerk.empty())
        return Step<F_ShowRequestFallout>();
    return Step<F_RaceEventsWaterfall>(false);
}

FlowStep F_GameModeInCareer::Message(const Packet& pack) {
    Log(Level::Information, "GOT MSG[" + pack.name + "]");
    if (pack.name == "GoToMenu_Screen_Race_Events")
        return ToTheRaces();
    if (pack.name == "GoToMenu_Screen_Multiplayer") {
        TWK::InMultiplayerMode = 1;
        if (CONT::Multiplayer) // another evening, other friends
            CONT::Multiplayer->playerTeamData = {};
        return Step<F_MultiplayerScreen>(Self());
    }
    if (pack.name == "GoToMenu_Screen_Hot_Laps")
        return Step<F_HotLapSignIn>(Self());
    if (pack.name == "GoToMenu_Screen_Save_Slots")
        return EnterFlow::EnterProfile();
    if (pack.name == "GoToMenu_Screen_PreRace_Upgrades")
        return Step<F_UpgradeHub>(Self());
    if (FlowStep over = EnterFlow::HeaderButtons(Self(), pack))
        return over;
    if (pack.name == "ChangedLocale") {
        CareerData::RefreshTweaks(); // the place in the season is words, too
        MenuStack::ResetStack(Screen);
    }
    if (pack.name != "MenuPop")
        return Self();
    CareerData::Save("");
    return Step<F_SaveSlotSegue>()->Scene(MasterSceneIndex::ProfileScene);
}

// ---- before a career is chosen ----

F_GameMode::F_GameMode() {
    Hullabaloo::DampGame(1, 0.1f);
    CareerData::Save("");
    F_SaveSlotSelect::ReadySlots();
    CareerData::id =
        "Career" + std::to_string(TWK::MostRecentSlot); // the last one that it looked into is loaded
    CareerData::Load();
    MenuStack::ResetStack(Screen);
    UISettings::uiWantsMouse = true;
    TWK::BGFlag = "ON";
    TWK::ShowCareerElements = 0;
    Log(Level::Information, "F_GameMode ShowCareerElements[0]");
}

FlowStep F_GameMode::Message(const Packet& pack) {
    Log(Level::Information, "GOT MSG[" + pack.name + "]");
    if (pack.name == "GoToMenu_Screen_Race_Events" || pack.name == "GoToMenu_Screen_Save_Slots")
        return Step<F_ProfileToRaceEventsScreenSegue>()->Scene(MasterSceneIndex::MainUIScene);
    if (pack.name == "GoToMenu_Screen_Multiplayer")
        return Step<F_ProfileToMultiplayerScreenSegue>()->Scene(MasterSceneIndex::MainUIScene,
                                                                {.forceMP = true});
    if (pack.name != "MenuPop")
        return Self();
    InWorld().Use<Scenes>().Load(MasterSceneIndex::TitleScene);
    return Step<F_Title>();
}

FlowStep F_ProfileToRaceEventsScreenSegue::MoveOn() {
    return Step<F_RaceEventsScreen>(nullptr, false);
}

FlowStep F_ProfileToMultiplayerScreenSegue::MoveOn() {
    return Step<F_MultiplayerScreen>(nullptr);
}
