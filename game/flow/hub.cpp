#include "game/flow/hub.h"
#include "engine/base/log.h"
#include "game/core/data/career.h"
#include "game/flow/enter.h"
#include "game/flow/slots.h"

F_GameModeInCareer::F_GameModeInCareer() {
    Log(Level::Information, "The hub of " + CareerData::id);
}

FlowStep F_GameModeInCareer::Message(const Packet& pack) {
    Log(Level::Information, "GOT MSG[" + pack.name + "]");
    if (pack.name == "GoToMenu_Screen_Save_Slots")
        return Step<F_SaveSlotSelect>();
    if (pack.name == "GoToMenu_Screen_Race_Events") // there is one race to choose: that on the career's track
        return EnterFlow::QuickRace();
    if (pack.name != "MenuPop")
        return Self();
    CareerData::Save("");
    return Step<F_SaveSlotSegue>()->Scene(MasterSceneIndex::ProfileScene);
}
