#include "game/flow/slots.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "engine/scene/scenes.h"
#include "game/core/data/career.h"
#include "game/core/data/player_file.h"
#include "game/core/data/tweaks.h"
#include "game/core/flow/persistent.h"
#include "game/core/flow/pump.h"
#include "game/flow/hub.h"
#include "game/flow/title.h"
#include "game/tweaks/twk.h"

namespace {
constexpr int SlotCount = 3;

std::string Prefix(int slot) {
    return "Career" + std::to_string(slot);
}

// The slot that a button names; 0 for none.
int SlotIn(const Packet& pack) {
    const auto* with = pack.As<ParamPacket>();
    const int slot = with && !with->parms.empty() ? ParseInt(with->parms[0]).value_or(0) : 0;
    return slot >= 1 && slot <= SlotCount ? slot : 0;
}

// The children of the root that hold a career are made anew: nothing of the one before stays.
void BeginIn(int slot) {
    TWK::MostRecentSlot = slot;
    Tweaks::inst->SaveGlobals();
    CareerData::id = Prefix(slot);
    Persistent::Reboot();
    Tweaks::inst->LoadGlobals();
}
} // namespace

bool CareerExists(int slot) {
    return slot >= 1 && slot <= SlotCount && PlayerFile::HasKey(Prefix(slot) + "STATEID");
}

void EnterSlot(int slot) {
    Log(Level::Information, "Entering career slot " + std::to_string(slot));
    BeginIn(slot);
    CareerData::Load();
}

// ---- choosing ----

F_SaveSlotSelect::F_SaveSlotSelect() {
    for (int slot = 1; slot <= SlotCount; ++slot)
        Log(Level::Information,
            "Save slot " + std::to_string(slot) + (CareerExists(slot) ? " holds a career" : " is empty"));
}

FlowStep F_SaveSlotSelect::Message(const Packet& pack) {
    const int slot = SlotIn(pack);
    if (pack.name == "SelectSlot" && slot)
        return Select(slot);
    if (pack.name == "DeleteSlot" && CareerExists(slot))
        return Step<F_ConfirmDeletion>(Self(), slot);
    if (pack.name != "MenuPop")
        return Self();
    FlowPump::inst->Owner().InWorld().Use<Scenes>().Load(MasterSceneIndex::TitleScene);
    return Step<F_Title>();
}

FlowStep F_SaveSlotSelect::Select(int slot) {
    if (!CareerExists(slot))
        return Step<F_CreateCareer_EnterName>(slot);
    TWK::HasStartedACareer = 1;
    EnterSlot(slot);
    return Step<F_GameModeSegue>()->Scene(MasterSceneIndex::MainUIScene);
}

// ---- deleting ----

FlowStep F_ConfirmDeletion::Message(const Packet& pack) {
    if (pack.name == "MenuPop")
        return returnTo->Resume();
    if (pack.name != "Confirm")
        return Self();
    Log(Level::Information, "Deleting the career in slot " + std::to_string(slot));
    CareerData::id = Prefix(slot);
    CareerData::LoadBlank();
    PlayerFile::DeleteAllKeysStartingWith(Prefix(slot));
    PlayerFile::Save();
    return Step<F_SaveSlotSelect>();
}

// ---- a new career ----

F_CreateCareer_EnterName::F_CreateCareer_EnterName(int slot) {
    Log(Level::Information, "A new career in slot " + std::to_string(slot));
    BeginIn(slot);
    CareerData::LoadBlank();
}

FlowStep F_CreateCareer_EnterName::Message(const Packet& pack) {
    if (pack.name == "MenuPop")
        return Step<F_SaveSlotSelect>();
    if (pack.name != "DriverCreationContinue")
        return Self();
    TWK::HasStartedACareer = 1;
    return Step<F_GameModeSegue>()->Scene(MasterSceneIndex::MainUIScene);
}

// ---- the ways between the scenes ----

F_GameModeSegue::F_GameModeSegue() {
    CareerData::Save("DEFAULT");
}

FlowStep F_GameModeSegue::MoveOn() {
    return Step<F_GameModeInCareer>();
}

FlowStep F_SaveSlotSegue::MoveOn() {
    return Step<F_SaveSlotSelect>();
}
