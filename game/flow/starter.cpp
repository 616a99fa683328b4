#include "game/flow/starter.h"
#include "engine/base/log.h"
#include "engine/scene/world.h"
#include "game/core/data/career.h"
#include "game/core/data/tweaks.h"
#include "game/core/flow/pump.h"
#include "game/core/flow/ready.h"
#include "game/core/text/locale.h"
#include "game/events/world_event.h"
#include "game/flow/debug_racing.h"
#include "game/flow/enter.h"
#include "game/flow/hub.h"
#include "game/flow/online.h"
#include "game/input/detector.h"
#include "game/input/editions.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/tweaks/career.h"
#include "game/tweaks/settings.h"
#include "game/ui/loading.h"

namespace {
// One that fails does not keep the game from beginning.
void LoadSettings(FlowStarter& starter) {
    const std::pair<const char*, void (*)()> parts[] = {
        {"settings", [] { Tweaks::inst->LoadGlobals(); }},
        {"edition", SKUManager::InferLanguage},
        {"language", [] { Locale::ChangeLocale(TWK::Language); }},
        {"controllers", ControllerDetector::Initialise},
        {"volumes", Hullabaloo::VolumesReady},
    };
    for (const auto& [what, load] : parts)
        starter.Owner().InWorld().Guard(starter, what, load);
}

void LoadMostRecentCareer() {
    const int slot = TWK::MostRecentSlot;
    CareerData::id = "Career" + std::to_string(slot >= 1 && slot <= 3 ? slot : 1);
    Log(Level::Information, "Loading " + CareerData::id);
    CareerData::Load();
}

FlowStep FirstStep(FlowStarter& starter) {
    const std::string& scene = starter.Owner().InWorld().SceneName();
    if (scene == "Cornering") // a bare test track
        return nullptr;
    LoadSettings(starter);
    if (scene == "MRC_Title") {
        if (TWK::MobileControlMethod == -1) // never chosen
            TWK::MobileControlMethod = 0;
        return EnterFlow::EnterTitle();
    }
    if (scene == "MRC_Profile")
        return EnterFlow::EnterProfile();
    if (scene == F_LauncherSegue::Place)
        return Step<F_Launcher>();
    const Ref<WorldEvent> own = CONT::WorldEvent;
    LoadMostRecentCareer();
    if (scene == "MRC_UI")
        return Step<F_GameModeInCareer>();
    CONT::WorldEvent = own; // the career's last one would be driven, and paid, again
    if (own)
        own->MakeCurrent();
    return Step<F_DebugRacing>();
}
} // namespace

// Nothing is shown before it has its language.
void FlowStarter::OnStarted() {
    if (!FlowPump::Current())
        LoadingScreen::Blacken();
    StartRoutine(WaitForSceneReady());
}

// When a step is current, a segue brought this scene, and the game already goes on in it.
Routine FlowStarter::WaitForSceneReady() {
    co_await ReadySteady::WaitForIt("Persistent");
    co_await NextFrame();
    if (FlowPump::Current())
        co_return;
    if (const FlowStep first = FirstStep(*this))
        FlowPump::Begin(first);
    LoadingScreen::Hide();
}
